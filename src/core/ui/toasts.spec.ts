/*
 * Checks with a fake clock in which order a refusal and background failures are shown.
 */
import { TestBed } from '@angular/core/testing';
import { Toasts } from './toasts';

afterEach(() => vi.useRealTimers());

test('a failure in the background waits until a refusal has been read', () => {
  vi.useFakeTimers();
  const toasts = TestBed.inject(Toasts);
  const shown = () => toasts.current()?.message;
  toasts.refuse('请填写检查人');
  toasts.tell('请求超时!');
  const first = shown();
  // Six characters would give only 720 ms, so the minimum of 3000 ms applies.
  vi.advanceTimersByTime(3000);
  const second = shown();
  toasts.tell('连接服务器出现问题');
  expect([first, second, shown()]).toEqual(['请填写检查人', '请求超时!', '连接服务器出现问题']);
  vi.advanceTimersByTime(3000);
  expect(shown()).toBeUndefined();
});
