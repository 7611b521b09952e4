// Commands to the running stand-in server.
// `npm run admit [key]`: admits a phone; without a key, every phone that has applied.
// `npm run stock-out [part number] [quantity]`: sells a part over the counter; without a number, the first in stock.
import { serverPorts } from '../scripts/ports.mjs';

const commands: Record<string, { parameters: string[]; nothing: string }> = {
  admit: { parameters: ['mobileKey'], nothing: '没有等待认证的手机' },
  'stock-out': { parameters: ['partNo', 'quantity'], nothing: '没有找到库存足够的配件' },
};

const [name, ...values] = process.argv.slice(2);
const { parameters, nothing } = commands[name];
const response = await fetch(`http://localhost:${serverPorts[0]}/admin/${name}`, {
  method: 'POST',
  body: new URLSearchParams(values.map((value, index) => [parameters[index], value])),
}).catch(() => undefined);

if (!response) {
  console.error('替身服务器没有运行，请先执行 npm start');
  process.exitCode = 1;
} else {
  const done = (await response.json()) as string[];
  console.log(done.length ? `已完成：\n${done.join('\n')}` : nothing);
}
