import { ElementRef, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FileOpener } from '@app/phone/file-opener';
import { FileTransfer, type Upload } from '@app/phone/file-transfer';
import { Files } from '@app/phone/files';
import { Session } from '../session/session';
import { Work } from '../ui/work';
import { Api } from './api';

/**
 * For tests: a phone with its download folder, and a server with one file. Both stay the same when the application
 * restarts.
 */
export class TestPhone {
  /** The files in the download folder, by name. */
  readonly disk = new Map<string, string>();
  private folder = 'file:///Download';

  /** The content of the server's file; undefined if the connection breaks. */
  content?: string = '%PDF old';
  /** The time of the file's last change; undefined if the server can't tell it. */
  time?: string = '1';
  uploadReply = { status: 200, text: '{"data":{"fileName":"20260101120000000_a.jpg"}}' };
  readonly login = signal('1001');
  /** What happens while a file is on its way. */
  meanwhile: () => void = () => undefined;

  readonly requests: string[] = [];
  readonly uploads: Upload[] = [];
  /** The contents of the files that the user has opened. */
  readonly opened: (string | undefined)[] = [];
  readonly messages: unknown[] = [];

  constructor() {
    localStorage.clear();
    this.start();
  }

  /** Restarts the application after an update, which has moved its folder. */
  update(): void {
    this.folder = 'file:///Elsewhere/Download';
    this.start();
  }

  private start(): void {
    const say = (message: unknown) => void this.messages.push(message);
    const api = {
      buildHeadersObj: async () => ({ userNo: this.login() }),
      get: async () => ({ data: this.time }),
      defaultCatchHandler: say,
      showFailure: say,
    };
    const session = {
      owner: this.login,
      watchLogin: Session.prototype.watchLogin,
      user: () => ({ userNo: this.login() }),
      companyServer: () => ({ serverUrl: 'http://server' }),
    };
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({
      providers: [
        Work,
        { provide: ElementRef, useValue: new ElementRef(document.body) },
        { provide: Api, useValue: api },
        { provide: Session, useValue: session },
        { provide: Files, useValue: { openDownloadFolder: async () => this.openFolder() } },
        { provide: FileTransfer, useValue: { download: this.download, upload: this.upload } },
        {
          provide: FileOpener,
          useValue: { open: async (path: string) => void this.opened.push(this.read(path)) },
        },
      ],
    });
  }

  private openFolder() {
    return {
      address: this.folder,
      rename: async (from: string, to: string) => {
        this.disk.set(to, this.disk.get(from)!);
        this.disk.delete(from);
      },
      remove: async (file: string) => void this.disk.delete(file),
      readStart: async (file: string, length: number) =>
        this.disk.get(file)?.slice(0, length) ?? Promise.reject(new Error('No such file')),
    };
  }

  private read(path: string): string | undefined {
    const [folder, name] = [path.slice(0, path.lastIndexOf('/')), path.slice(path.lastIndexOf('/') + 1)];
    return folder === this.folder ? this.disk.get(name) : undefined;
  }

  private readonly download = async (url: string, path: string): Promise<void> => {
    this.requests.push(url);
    const name = path.replace(`${this.folder}/`, '');
    this.disk.set(name, 'half');
    this.meanwhile();
    if (this.content === undefined) throw new Error('cut off');
    this.disk.set(name, this.content);
  };

  private readonly upload = async (upload: Upload) => {
    this.uploads.push(upload);
    this.meanwhile();
    return this.uploadReply;
  };
}
