import { TestBed } from '@angular/core/testing';
import { FileTransfer } from '@app/phone/file-transfer';
import { Files } from '@app/phone/files';
import { SystemBrowser } from '@app/phone/system-browser';
import { Session } from '../session/session';
import { Api } from './api';
import { ServerFiles } from './server-files';

/** A phone whose download folder is a record of names and contents. */
function makePhone(server: { sends?: string; refusesWith?: number }) {
  const stored: Record<string, string> = {};
  const asked: string[] = [];
  const folder = {
    address: 'file:///Download',
    rename: async (from: string, to: string) => {
      stored[to] = stored[from];
      delete stored[from];
    },
    remove: async (file: string) => void delete stored[file],
    readShortText: async (file: string) => stored[file],
  };
  const transfer = {
    download: async (url: string, path: string) => {
      asked.push(url);
      stored[path.split('/').at(-1)!] = server.sends?.slice(0, 3) ?? '';
      if (server.sends === undefined) throw new Error('cut off');
      stored[path.split('/').at(-1)!] = server.sends;
    },
    upload: async () => ({ status: server.refusesWith ?? 200, text: '' }),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Files, useValue: { openDownloadFolder: async () => folder } },
      { provide: FileTransfer, useValue: transfer },
      { provide: SystemBrowser, useValue: {} },
      { provide: Api, useValue: { buildHeadersObj: async () => ({}) } },
      {
        provide: Session,
        useValue: { user: () => null, companyServer: () => ({ serverUrl: 'http://server' }) },
      },
    ],
  });
  return { files: TestBed.inject(ServerFiles), stored, asked };
}

test('a file is stored whole, under the time and its own extension', async () => {
  const { files, stored, asked } = makePhone({ sends: '%PDF' });
  const result = await files.download('Uploads/合同 A&B#1.pdf', 'report.final.pdf');
  expect(result?.type).toBe('application/pdf');
  expect(Object.keys(stored)).toEqual([result?.path.replace('file:///Download/', '')]);
  expect(result?.path).toMatch(/\/\d{13}\.pdf$/);
  expect(new URL(asked[0]).searchParams.get('filePath')).toBe('Uploads/合同 A&B#1.pdf');
});

test.each([
  ['is cut off', undefined],
  ['brings a refusal in place of the file', '{"ret":1,"msg":"文件不存在"}'],
])('a download that %s leaves nothing behind', async (_, sends) => {
  const { files, stored } = makePhone({ sends });
  await expect(files.download('Uploads/a.pdf', 'a.pdf')).rejects.toBeNull();
  expect(stored).toEqual({});
});

test('whoever gives a download up does not wait for it', async () => {
  const { files } = makePhone({ sends: '%PDF' });
  vi.spyOn(TestBed.inject(FileTransfer), 'download').mockReturnValue(new Promise(() => undefined));
  const abort = new AbortController();
  const download = files.download('Uploads/a.pdf', 'a.pdf', undefined, abort.signal);
  setTimeout(() => abort.abort());
  await expect(download).rejects.toBeNull();
});

test('an upload that the server refuses names the status', async () => {
  const { files } = makePhone({ refusesWith: 500 });
  await expect(files.uploadImg({ path: '/photo.jpg', name: 'photo.jpg' })).rejects.toBe(
    '上传文件出现错误：500',
  );
});
