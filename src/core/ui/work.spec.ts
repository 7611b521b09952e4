import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Api } from '../server/api';
import { LoadingIndicator } from './loading-indicator';
import { Work } from './work';

/**
 * Stays pending, so a result can only come from giving up.
 */
const never = () => new Promise<never>(() => undefined);
const messages: unknown[] = [];

beforeEach(() => {
  messages.length = 0;
  TestBed.configureTestingModule({
    providers: [
      Work,
      { provide: ElementRef, useValue: new ElementRef(document.body) },
      { provide: Api, useValue: { defaultCatchHandler: (message: unknown) => messages.push(message) } },
    ],
  });
});

test.each<[string, (work: Work) => unknown]>([
  ['the back key', () => TestBed.inject(LoadingIndicator).close()],
  ['a newer question', (work) => work.ask(never)],
  ['a save', (work) => work.run(never)],
  ['leaving the page', () => TestBed.resetTestingModule()],
])('a question is given up by %s, and brings nothing later', async (_, giveUp) => {
  const work = TestBed.inject(Work);
  // `ask` calls the task before it returns, so `fail` is set by the time it is used.
  let fail: (failure: string) => void = () => undefined;
  const answer = work.ask(() => new Promise((_, reject) => (fail = reject)));
  expect(work.isBusy()).toBe(false);
  giveUp(work);
  expect(await answer).toBeUndefined();
  fail('请求超时!');
  // Leaves time for the late rejection to come through. The race in `waitFor` has already settled,
  // so its `catch` isn't entered.
  await new Promise(requestAnimationFrame);
  expect(messages).toEqual([]);
});

test.each(['ask', 'run'] as const)(
  'what %s waits for ends silently when the login page opens',
  async (way) => {
    const waiting = TestBed.inject(Work)[way](never, undefined, '已取消');
    TestBed.inject(LoadingIndicator).clear();
    expect(await waiting).toBeUndefined();
    // A save that ends this way is aborted with null as its reason, and `run` still hands that to
    // the handler. Such empty entries are dropped here; the text '已取消' would remain and fail the
    // test.
    expect(messages.filter(Boolean)).toEqual([]);
  },
);

test('a save goes on without its indicator, and nothing else begins before it has ended', async () => {
  const work = TestBed.inject(Work);
  let answer: (reply: string) => void = () => undefined;
  const saved = work.run(() => new Promise((resolve) => (answer = resolve)));
  TestBed.inject(LoadingIndicator).close();
  expect(work.isBusy()).toBe(true);
  // Both find the save under way, wait for it in `ended` and give undefined. Their own tasks are
  // never called.
  const others = [work.run(async () => 'second save'), work.ask(async () => 'question')];
  answer('stored');
  expect(await saved).toEqual({ result: 'stored' });
  expect(await Promise.all(others)).toEqual([undefined, undefined]);
});

test('a save can be given up while it reads, and sends nothing then', async () => {
  const work = TestBed.inject(Work);
  const sent: string[] = [];
  const startSave = (name: string) => {
    let read: () => void = () => undefined;
    const reading = new Promise<void>((resolve) => (read = resolve));
    const send = async (sending: () => void) => {
      await reading;
      // Throws for the first save, whose signal is aborted by then, so its name isn't pushed.
      sending();
      // From now on, it can't be given up.
      TestBed.inject(LoadingIndicator).close();
      sent.push(name);
    };
    return { read, saved: work.run(send, undefined, '未保存') };
  };
  const first = startSave('first');
  TestBed.inject(LoadingIndicator).close();
  expect(await first.saved).toBeUndefined();
  expect(messages).toEqual(['未保存']);
  // `run` has already ended for the first save, though its `send` still waits for `reading`. So
  // this one isn't turned away as busy.
  const second = startSave('second');
  first.read();
  second.read();
  expect(await second.saved).toBeTruthy();
  expect(sent).toEqual(['second']);
});

test('whoever waits for the end goes on after all that was asked for, one after the other', async () => {
  const work = TestBed.inject(Work);
  const form: string[] = [];
  const fillIn = async () => {
    for (const value of ['customer', 'model']) form.push((await work.ask(async () => value))!.result);
  };
  void fillIn();
  // `fillIn` began to await the first answer before `ended` did, so it goes on first and has asked
  // for the model when the loop there looks for another question.
  expect(await work.ended()).toBe(true);
  expect(form).toEqual(['customer', 'model']);
});
