import { TestBed } from '@angular/core/testing';
import { FileOpener } from '@app/phone/file-opener';
import { KeyValueStorage } from '../storage/key-value-storage';
import { Api } from './api';
import { FileViewer } from './file-viewer';
import { ServerFiles } from './server-files';

const path = 'Uploads/C1/report.pdf';

interface Case {
  copy?: { path: string; lastModifyTime: string };
  isGone?: boolean;
  /** The server's time of the file; none when it can't tell. */
  time?: string;
  fails?: boolean;
}

async function open({ copy, isGone, time, fails }: Case, needsCheck = true) {
  const messages: unknown[] = [];
  const opened: string[] = [];
  const stored = new Map<string, unknown>(copy && [[path, copy]]);
  const download = async () => (fails ? Promise.reject(null) : { url: '', path: 'new.pdf', type: null });
  const say = (message: unknown) => void messages.push(message);
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      {
        provide: Api,
        useValue: { get: async () => ({ data: time }), defaultCatchHandler: say, showFailure: say },
      },
      {
        provide: ServerFiles,
        useValue: { download, findDownloaded: async (file: string) => (isGone ? undefined : file) },
      },
      { provide: FileOpener, useValue: { open: async (file: string) => void opened.push(file) } },
      {
        provide: KeyValueStorage,
        useValue: {
          getItem: async (key: string) => stored.get(key) ?? Promise.reject(new Error()),
          setItem: async (key: string, value: unknown) => stored.set(key, value),
        },
      },
    ],
  });
  await TestBed.inject(FileViewer).openFile({ fileName: 'report.pdf', path }, { needsCheck });
  return { opened, stored: stored.get(path), messages };
}

const old = { path: 'old.pdf', lastModifyTime: '1' };
const fresh = { path: 'new.pdf', lastModifyTime: '2' };

test.each<[string, Case, object]>([
  ['is current', { copy: old, time: '1' }, { opened: ['old.pdf'], stored: old, messages: [] }],
  ['is missing', { time: '2' }, { opened: ['new.pdf'], stored: fresh, messages: [] }],
  ['has changed', { copy: old, time: '2' }, { opened: ['new.pdf'], stored: fresh, messages: [] }],
  [
    'was deleted on the phone',
    { copy: fresh, isGone: true, time: '2' },
    { opened: ['new.pdf'], stored: fresh, messages: [] },
  ],
  [
    'has changed but does not come',
    { copy: old, time: '2', fails: true },
    { opened: [], stored: old, messages: ['下载错误'] },
  ],
  ['can not be checked', { copy: old }, { opened: [], stored: old, messages: ['校验附件最后更新时间出错'] }],
])('a file whose copy %s', async (_, given, expected) => {
  expect(await open(given)).toEqual(expected);
});

test('where it is asked for, a failed check still brings the file', async () => {
  expect((await open({ copy: old }, false)).opened).toEqual(['new.pdf']);
});
