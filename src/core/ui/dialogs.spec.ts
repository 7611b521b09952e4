import { TestBed } from '@angular/core/testing';
import { AlertController } from '@ionic/angular/alert-controller';
import { Dialogs } from './dialogs';

test('a question waits until the one before is answered, and isn’t asked twice after a double tap', async () => {
  const shown: { header: string; answer: (role: string) => void }[] = [];
  const create = ({ header }: { header: string }) => ({
    present: async () => undefined,
    onDidDismiss: () => new Promise((resolve) => shown.push({ header, answer: (role) => resolve({ role }) })),
  });
  TestBed.configureTestingModule({ providers: [{ provide: AlertController, useValue: { create } }] });
  const dialogs = TestBed.inject(Dialogs);
  const ask = (header: string) => dialogs.ask(header, '确认吗?', '取消', '确定');

  const answers = [ask('放弃维系'), ask('放弃维系'), ask('检测到新版本')];
  expect(await answers[1]).toBeUndefined();
  await vi.waitFor(() => expect(shown.map(({ header }) => header)).toEqual(['放弃维系']));
  shown[0].answer('确定');
  expect(await answers[0]).toBe('确定');
  await vi.waitFor(() => expect(shown[1]?.header).toBe('检测到新版本'));
  shown[1].answer('取消');
  expect(await answers[2]).toBe('取消');
});
