import { move, stillness } from './overlays';

test('a movement that never ends is waited for once, and not for long', async () => {
  vi.useFakeTimers();
  void move(() => new Promise(() => undefined));
  await vi.advanceTimersByTimeAsync(2000);
  let isStill = false;
  void stillness().then(() => (isStill = true));
  await vi.advanceTimersByTimeAsync(900);
  expect([isStill, document.body.ariaBusy]).toEqual([false, 'true']);
  await vi.advanceTimersByTimeAsync(200);
  expect([isStill, document.body.ariaBusy]).toEqual([true, null]);
  vi.useRealTimers();
});
