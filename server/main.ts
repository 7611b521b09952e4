import { startStandIn } from './stand-in';

const { dealerships } = await startStandIn();
const asksForPhones = process.env['ADMIT'] === 'ask';
for (const { company } of dealerships) company.admitsAll = !asksForPhones;

const users = dealerships.flatMap(({ company }) =>
  company.staff.map((member) => ({ ...member, companyName: company.record.companyName })),
);
/**
 * Some company must employ user 2001, or the output below throws. The filter compares objects, so
 * a namesake number in another company stays listed.
 */
const first = users.find(({ userNo }) => userNo === '2001')!;
const others = users
  .filter((user) => user !== first)
  .map(
    ({ userNo, password, extend, post, companyName }) =>
      `  ${userNo}  ${password}  ${extend.userName}，${post}，${companyName}`,
  );

console.log(`
在浏览器中打开 http://localhost:8100
公司名称：${first.companyName}
用户名：${first.userNo}  ${first.post}
密码：${first.password}
${asksForPhones ? '\n新手机先在应用里提交申请，然后用 npm run admit 通过。\n' : ''}
其他用户名和密码：
${others.join('\n')}
`);
