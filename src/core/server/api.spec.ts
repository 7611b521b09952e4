/*
 * Checks what users get to see when a request fails: the login page, without being sent there
 * again and again, or a message they can understand.
 */
import { TestBed } from '@angular/core/testing';
import { generalFailure } from '@app/domain/server/wire';
import { PageOpener } from '../navigation/page-opener';
import { Toasts } from '../ui/toasts';
import { Api } from './api';
import { TransportFailure } from './transport';

afterEach(() => vi.useRealTimers());

test('an expired login leads to the login page once in twenty seconds', async () => {
  // Only the date is faked, so promises and timers run as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The login page never counts as shown, so only the time can hold back a second opening.
  const pages = { isShown: () => false, pushOnRoot: vi.fn(async () => undefined) };
  const toasts = { show: vi.fn(async () => undefined) };
  TestBed.configureTestingModule({
    providers: [
      { provide: PageOpener, useValue: pages },
      { provide: Toasts, useValue: toasts },
    ],
  });
  const api = TestBed.inject(Api);
  const opened = [];
  for (const second of [0, 15, 21]) {
    vi.setSystemTime(1_000_000 + second * 1000);
    await api.defaultCatchHandler('您没有登录或会话已超时');
    opened.push(pages.pushOnRoot.mock.calls.length);
  }
  // Running totals: second 15 is too soon after 0, while 21 is past the twenty seconds and opens
  // the page again.
  expect(opened).toEqual([1, 1, 2]);
  expect(toasts.show).toHaveBeenCalledTimes(2);
});

// Texts and transport failures keep their own words, while a programming error is replaced by the
// general message.
test.each([
  ['请先选择客户', '请先选择客户'],
  [new TransportFailure('请求超时!'), '请求超时!'],
  [Object.assign(new Error('denied'), { code: 'OS-PLUG-GLOC-0003' }), '定位失败，请在手机设置中允许定位'],
  [new TypeError('row.月份.split is not a function'), generalFailure],
])('for the failure %s the user reads %s', (failure, message) => {
  const toasts = { tell: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: PageOpener, useValue: {} },
      { provide: Toasts, useValue: toasts },
    ],
  });
  TestBed.inject(Api).showFailure(failure);
  expect(toasts.tell).toHaveBeenCalledWith(message);
});
