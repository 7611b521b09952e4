/*
 * Runs ServerFiles against a TestPhone whose disk, server replies and login the tests can change.
 * The tests cover the names of downloads, what is kept of a bad or abandoned transfer, uploads
 * that are tried again, the end of a login during a transfer, and the paths built from a record's
 * file names.
 */
import { TestBed } from '@angular/core/testing';
import { FileTransfer } from '@app/phone/file-transfer';
import { ApiSignal } from './api-signal';
import { fileUrlsToList, ServerFiles } from './server-files';
import { TestPhone } from './test-phone';

let phone: TestPhone;
let files: ServerFiles;

beforeEach(() => {
  // The constructor sets up the TestBed with the fake services, so it has to run before anything
  // is injected.
  phone = new TestPhone();
  files = TestBed.inject(ServerFiles);
});

test('a file is stored whole, under the time and its own extension', async () => {
  const result = await files.download('Uploads/合同 A&B#1.pdf', 'report.final.pdf');
  expect(result?.type).toBe('application/pdf');
  // A single key also shows that the unfinished copy, whose name starts with `~`, has been renamed
  // and not left behind.
  expect([...phone.disk.keys()]).toEqual([result?.path.replace('file:///Download/', '')]);
  expect(result?.path).toMatch(/\/\d{13}\.pdf$/);
  expect(new URL(phone.requests[0]).searchParams.get('filePath')).toBe('Uploads/合同 A&B#1.pdf');
});

test.each(['优惠50%', 'V1.2 #12 协议'])('the copy of %j has a name that can be opened', async (name) => {
  const result = await files.download(`Uploads/${name}`, name);
  // Neither name ends in a dot followed by one to eight letters or digits: in `V1.2 #12 协议` a
  // space follows `.2`. So the local name is just the 13 digits of the time.
  expect(result?.path).toMatch(/\/\d{13}$/);
});

const errorPage = '\n<!DOCTYPE html><html><body>Bad Gateway</body></html>';
const officePage = '<html xmlns:o="urn:schemas-microsoft-com:office:office"><table></table></html>';

test.each([
  ['a file that is cut off', 'a.pdf', undefined, false],
  ['a refusal in place of the file', 'a.pdf', '{"ret":1,"msg":"文件不存在"}', false],
  ['an error page in place of the file', 'a.xls', errorPage, false],
  ['an empty answer', 'a.pdf', '', false],
  ['an HTML page that was asked for', 'a.html', errorPage, true],
  ['a spreadsheet that was saved as an HTML page', 'a.xls', officePage, true],
  ['a file that looks like a reply', 'a.txt', '{"ret":1', true],
])('a download of %s', async (_, name, content, isKept) => {
  // With `undefined` the transfer writes `half` and then throws, so the empty disk shows that the
  // unfinished copy was removed.
  phone.content = content;
  // The catch turns a rejection into a value, so null below is the reason with which the download
  // was rejected.
  const result = await files.download(`Uploads/${name}`, name).catch((failure) => failure);
  expect([...phone.disk.values()]).toEqual(isKept ? [content] : []);
  if (!isKept) expect(result).toBeNull();
});

test('a download that the user gives up ends at once', async () => {
  // This transfer never settles, so only the abort signal can end the download.
  vi.spyOn(TestBed.inject(FileTransfer), 'download').mockReturnValue(new Promise(() => undefined));
  const abort = new AbortController();
  const download = files.download('Uploads/a.pdf', 'a.pdf', undefined, abort.signal);
  setTimeout(() => abort.abort());
  await expect(download).rejects.toBeNull();
});

const photo = { path: '/photo.jpg', name: 'photo.jpg' };

test.each([
  ['refuses it with a status', { status: 500, text: '' }, '上传文件出现错误：500'],
  ['says why not', { status: 200, text: '{"ret":1,"msg":"文件过大"}' }, '文件过大'],
  [
    'gives it a name that a record would hold as two',
    { status: 200, text: '{"data":{"fileName":"a;b.jpg"}}' },
    /./,
  ],
])('an upload fails when the server %s, and can be tried again', async (_, reply, message) => {
  // The same function is called twice, since a failed upload must not use it up.
  const send = files.prepareUpload('image', photo);
  const { uploadReply } = phone;
  phone.uploadReply = reply;
  await expect(send(() => undefined)).rejects.toMatch(message);
  phone.uploadReply = uploadReply;
  await expect(send(() => undefined)).resolves.toBe('20260101120000000_a.jpg');
});

test('what one user began to load or send ends when another one logs in', async () => {
  // The login changes while the transfer is under way, so the check after it fails and the partial
  // file is removed.
  phone.meanwhile = () => phone.login.set('1002');
  await expect(files.download('Uploads/a.pdf', 'a.pdf')).rejects.toBe(ApiSignal.LOGIN_ENDED);
  expect(phone.disk.size).toBe(0);

  // Back to the first user before preparing, because the upload is tied to the login at that
  // moment.
  phone.login.set('1001');
  const send = files.prepareUpload('image', photo);
  await expect(send(() => undefined)).rejects.toBe(ApiSignal.LOGIN_ENDED);
  await expect(send(() => undefined)).rejects.toBe(ApiSignal.LOGIN_ENDED);
  // One entry for two calls: the second is stopped before anything is sent.
  expect(phone.uploads.map(({ headers }) => headers['userNo'])).toEqual(['1001']);
});

// 17 digits and an underscore are cut from the shown name and the path stays as it is. With only
// 16 digits the name is kept whole and the record's number goes in front. The empty `contractNo`
// is passed over, and `documentNo` comes before `back_id`.
test.each([
  ['20190304123456789_报价单.pdf', { documentNo: 'D01' }, [['报价单.pdf', '20190304123456789_报价单.pdf']]],
  [
    ';a.jpg;;2019030412345678_b.png;',
    { contractNo: '', documentNo: 'D01', back_id: 'B' },
    [
      ['a.jpg', 'D01a.jpg'],
      ['2019030412345678_b.png', 'D012019030412345678_b.png'],
    ],
  ],
  ['a.jpg', {}, [['a.jpg', 'a.jpg']]],
  [null, {}, []],
])('the files named by %j of the record %j', (names, record, files) => {
  expect(fileUrlsToList(names, record)).toEqual(
    files.map(([fileName, path]) => ({ fileName, filePath: `Uploads/${path}` })),
  );
});
