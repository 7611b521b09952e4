import { startStandIn } from './stand-in';

const { dealerships } = await startStandIn();
for (const { company } of dealerships) company.admitsAll = !!process.env['ADMIT_ALL'];

const logins = dealerships.flatMap(({ company }) =>
  company.staff.map(
    ({ userNo, password, post, extend }) =>
      `  ${userNo}  ${password}  ${extend.userName}，${post}，${company.record.companyName}`,
  ),
);
console.log(`
在浏览器中打开 http://localhost:8100 ，可用的登录（用户名、密码）：
${logins.join('\n')}
新手机先在应用里提交申请，然后用 npm run admit 通过。设置 ADMIT_ALL=1 则无需申请。
`);
