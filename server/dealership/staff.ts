/*
 * Answers requests about contacts and lets a user change his own avatar. Contacts come straight
 * from the `users` table. A new avatar takes two calls: one gets an upload token, and the other
 * names the address, which `company.avatars` must know by then.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { Refusal, type Endpoint } from './endpoint';
import { answerPage } from './queries';

export const staffEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Contact.Query,
    answer: ({ company, params }) => answerPage(company.tables.users, params),
  },
  {
    path: ApiEndpoints.Contact.Get,
    answer: ({ company, params }) => {
      const user = company.tables.users.find((row) => row['user_id'] === params.get('userId'));
      if (!user) throw new Refusal('没有找到该联系人');
      return user;
    },
  },
  {
    path: ApiEndpoints.User.UploadToken,
    answer: ({ company, user }) => company.avatars.newToken(user!.userNo),
  },
  {
    path: ApiEndpoints.User.UpdateAvatar,
    answer: ({ company, params, user }) => {
      const avatarUrl = params.get('avatarUrl') ?? '';
      if (!company.avatars.has(avatarUrl)) throw new Refusal('头像地址无效');
      // The avatar is kept both in the account and in the user's contact row, so both are changed.
      // A user without a contact row still gets his avatar.
      user!.extend.avatarUrl = avatarUrl;
      const contact = company.tables.users.find((row) => row['user_id'] === user!.extend.userId);
      if (contact) contact['avatar_url'] = avatarUrl;
    },
  },
];
