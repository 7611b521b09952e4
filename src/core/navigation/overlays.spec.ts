/*
 * Checks with fake timers that `stillness` gives up on an endless movement.
 */
import { move, stillness } from './overlays';

test('nobody waits longer than three seconds for a movement that never ends', async () => {
  vi.useFakeTimers();
  void move(() => new Promise(() => undefined));
  await vi.advanceTimersByTimeAsync(2000);
  let isStill = false;
  void stillness().then(() => (isStill = true));
  await vi.advanceTimersByTimeAsync(900);
  expect([isStill, document.body.ariaBusy]).toEqual([false, 'true']);
  // 2000 + 900 + 200 = 3100 ms since the start, just past the limit of 3000.
  await vi.advanceTimersByTimeAsync(200);
  expect([isStill, document.body.ariaBusy]).toEqual([true, null]);
  vi.useRealTimers();
});
