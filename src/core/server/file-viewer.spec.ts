/*
 * Opens an attachment through `FileViewer` on a simulated phone and compares what was opened, how
 * often the file was requested and which messages appeared. The table taps three times: the first
 * tap stores a copy, the second follows the change under test, and the third shows that no earlier
 * failure sticks.
 */
import { TestBed } from '@angular/core/testing';
import { FileOpener } from '@app/phone/file-opener';
import { LoadingIndicator } from '../ui/loading-indicator';
import { Work } from '../ui/work';
import { FileViewer } from './file-viewer';
import { TestPhone } from './test-phone';

const open = (options?: object) => {
  const file = { fileName: 'report.pdf', path: 'Uploads/C1/report.pdf' };
  return TestBed.inject(FileViewer).openFile(TestBed.inject(Work), file, options);
};

const page = '<html><body>Bad Gateway</body></html>';
/**
 * Both values change together, since `FileViewer` compares only the time: new content under the
 * old time would leave the stored copy current, and '%PDF old' would open.
 */
const changed = { content: '%PDF new', time: '2' };

/**
 * What the next tap shows after a file was opened once, the application was updated, and one of these things has
 * changed.
 */
test.each<[string, (phone: TestPhone) => unknown, object]>([
  ['nothing', () => undefined, { opened: ['%PDF old'], requests: 1, messages: [] }],
  [
    'the file on the server',
    (phone) => Object.assign(phone, changed),
    { opened: ['%PDF new'], requests: 2, messages: [] },
  ],
  [
    'the copy was deleted',
    (phone) => phone.disk.clear(),
    { opened: ['%PDF old'], requests: 2, messages: [] },
  ],
  [
    'the server can not tell the time',
    (phone) => (phone.time = undefined),
    { opened: [], requests: 1, messages: ['校验附件最后更新时间出错'] },
  ],
  [
    'the file on the server, but the connection fails',
    (phone) => Object.assign(phone, changed, { content: undefined }),
    { opened: [], requests: 2, messages: ['下载错误'] },
  ],
  [
    'the file on the server, but the user stops waiting',
    (phone) => {
      const stop = () => {
        // Without this reset, the last tap of the test would be given up as well.
        phone.meanwhile = () => undefined;
        TestBed.inject(LoadingIndicator).close();
      };
      Object.assign(phone, changed, { meanwhile: stop });
    },
    { opened: [], requests: 2, messages: ['文件已终止下载'] },
  ],
  [
    'the file on the server, but an error page comes in its place',
    (phone) => Object.assign(phone, changed, { content: page }),
    { opened: [], requests: 2, messages: ['下载错误'] },
  ],
])('opened again after a change: %s', async (_, change, expected) => {
  const phone = new TestPhone();
  await open();
  expect(phone.opened.splice(0)).toEqual(['%PDF old']);
  phone.update();
  change(phone);
  await open();
  // `requests` still counts the first tap, so 1 means that the second one downloaded nothing,
  // while `opened` was emptied above.
  expect({ ...phone, requests: phone.requests.length }).toMatchObject(expected);

  // Even after a failure, the next tap shows the file as it is now.
  phone.opened.length = 0;
  // Gives back the content or time that a case may have taken away. After a failed download no
  // record was stored, so '2' still differs from the stored time and the file is fetched again.
  Object.assign(phone, changed);
  await open();
  expect(phone.opened).toEqual(['%PDF new']);
});

test('a picked file that no application opens is not blamed on the network', async () => {
  const phone = new TestPhone();
  TestBed.inject(FileOpener).open = () => Promise.reject(new Error('Activity not found'));
  const file = { fileName: 'plan.dwg', localUrl: 'file:///Download/plan.dwg' };
  await TestBed.inject(FileViewer).openFile(TestBed.inject(Work), file);
  expect(phone.messages).toEqual(['没有任何与此类型文件关联的应用']);
});

test('with `needsCheck: false` the file opens although its check fails', async () => {
  const phone = new TestPhone();
  // The failed check leaves no time to compare, so no copy counts as current and the file is
  // downloaded.
  phone.time = undefined;
  await open({ needsCheck: false });
  expect(phone.opened).toEqual(['%PDF old']);
});
