import { inject, Injectable } from '@angular/core';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { AppConfig } from '../config/app-config';
import { Session } from '../session/session';
import { Api, concernsLogin } from './api';
import { exchange, requestTimeout, TransportFailure } from './transport';

const greatestSize = 1024 * 1024;
const attempts = 4;
const tooLarge = '图片不能超过1M';

/** The cloud storage of pictures. It takes uploads with a token from the dealership's server. */
@Injectable({ providedIn: 'root' })
export class AvatarStorage {
  private readonly api = inject(Api);
  private readonly session = inject(Session);

  /** Undefined if the server allows no uploads. */
  async getToken(): Promise<string | undefined> {
    return (await this.api.get<string>(ApiEndpoints.User.UploadToken)).data;
  }

  /** Uploads a new picture of the user's own, for `update`. */
  addOwn(picture: File): Promise<string> {
    return this.add(picture).catch(explain);
  }

  /** Changes the user's own picture to one that was uploaded. Nothing changes until the dealership's server has agreed. */
  async update(address: string): Promise<void> {
    const avatarUrl = `${address}-avatar`;
    await this.api.post(ApiEndpoints.User.UpdateAvatar, { avatarUrl }).catch(explain);
    // The server has the new picture even if the phone can't store it. The next login brings it.
    await this.session.updateUserExtend({ avatarUrl }).catch(() => undefined);
  }

  /** Uploads a picture and gives its address. With "-avatar" at the end, the address gives a small version. */
  async add(picture: File): Promise<string> {
    if (picture.size > greatestSize) return Promise.reject(tooLarge);
    return this.upload(picture, await this.getToken());
  }

  private async upload(picture: File, token = ''): Promise<string> {
    const checkLogin = this.session.watchLogin();
    const { domain, ssl, uploadUrl } = AppConfig.get('storage').qiniu.avatar;
    const body = new FormData();
    body.append('token', token);
    // The file gets a plain name, since the phone's own HTTP service spoils others.
    body.append('file', picture, 'avatar');
    for (let attempt = 1; ; attempt++) {
      try {
        const reply = await exchange<{ key?: string }>(uploadUrl, { method: 'POST', body }, requestTimeout);
        if (!reply?.key) throw new TransportFailure('The storage named no key', true);
        return `${ssl ? 'https' : 'http'}://${domain}/${reply.key}`;
      } catch (failure) {
        checkLogin();
        // An answer would be the same again, so only a request without one is repeated.
        if (attempt === attempts || (failure as TransportFailure).isAnswer) throw failure;
      }
    }
  }
}

/** Of the user's own picture, he only reads that it failed, unless it is too large or his login has ended. */
function explain(failure: unknown): Promise<never> {
  return Promise.reject(failure === tooLarge || concernsLogin(failure) ? failure : '头像上传失败');
}
