// `npm run admit [key]`: admits a phone to the running stand-in server; without a key, every phone that has applied.
import { developmentPorts } from './stand-in';

const [mobileKey] = process.argv.slice(2);
const response = await fetch(`http://localhost:${developmentPorts[0]}/admin/admit`, {
  method: 'POST',
  body: new URLSearchParams(mobileKey ? { mobileKey } : {}),
}).catch(() => undefined);

if (!response) {
  console.error('替身服务器没有运行，请先执行 npm start');
  process.exitCode = 1;
} else {
  const admitted = (await response.json()) as string[];
  console.log(admitted.length ? `已通过：\n${admitted.join('\n')}` : '没有等待认证的手机');
}
