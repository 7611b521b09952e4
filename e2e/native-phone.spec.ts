/*
 * Runs the application as on an Android phone, with the plugins answered by the `native` fixture.
 * Its maps of files, stored values and failures are both the means to prepare a situation and the
 * place to look for the result. The first test is a single story whose steps build on each other:
 * the files uploaded in one are downloaded in the next and cleared away at the logout. The others
 * cover a restart by the camera and the confirmation of new code.
 */
import { photo, test } from './native-phone';
import { expect, storedLogin } from './phone';

test('an Android phone from its first start to the logout', async ({ native, phone, page, north }) => {
  north.company.admitsAll = true;
  const { companyName } = north.company.record;
  const form = page.locator('gallery-files section').first();
  const downloads = () => [...native.files.keys()].filter((address) => address.startsWith('file:///DATA/'));

  await test.step('it finds its company and lets the user in', async () => {
    // The clock must be replaced before the page opens, so that its timers run on the false one.
    // The 5 s below then pass at once.
    await page.clock.install();
    await phone.open();
    await expect(phone.title('申请认证')).toBeVisible();
    await page.clock.fastForward(5000);
    await phone.fill('公司名称', '北方');
    await page.getByText(companyName).click();
    await phone.logIn('1001', 'truck1001');
    await expect(phone.title('销量月报')).toBeVisible();
  });

  await test.step('whoever refuses the camera reads where to allow it', async () => {
    await phone.open('/#/gallery');
    // Failures go by the method's name and last until they are cleared; the next step takes a
    // photo with the same method.
    native.failures.set('getPhoto', 'User denied access to camera');
    await form.getByRole('button', { name: '添加图片' }).click();
    await phone.tap('相机');
    await phone.sees('请在手机设置中允许使用相机');
    native.failures.clear();
  });

  await test.step('pictures and files arrive with their owner and their type', async () => {
    // Button, source, file name and expected type. Pictures are expected as image/jpg even if the
    // name ends in .png, and the percent and plus signs show whether a name survives its way
    // through file addresses.
    const choices = [
      ['添加图片', '相机', 'PIC_1.jpg', 'image/jpg'],
      ['添加图片', '相册', '看车 50%+1.png', 'image/jpg'],
      ['添加附件', '附件', '报价单.pdf', 'application/pdf'],
    ];
    for (const [button, source, name] of choices) {
      await form.getByRole('button', { name: button }).click();
      await phone.tap(source);
      await expect(form.getByRole('button', { name: `删除${name}` })).toBeVisible();
      await expect(form).toContainText('全部上传');
    }
    const uploads = north.requests.filter(({ file }) => file);
    expect(
      uploads.map(({ file, params }) => [file!.name, params.get('userNo'), params.get('mimeType')]),
    ).toEqual(choices.map(([, , name, kind]) => [name, '1001', kind]));
  });

  await test.step('a stored file is downloaded and opened', async () => {
    await phone.tap('保存');
    await page.locator('list-attachment').getByRole('button', { name: '报价单.pdf' }).click();
    // All files on this phone have the bytes of `photo`, so the opened document must have them
    // too.
    await expect.poll(() => native.opened).toEqual([photo]);
    expect(downloads()).toHaveLength(1);
  });

  await test.step('the user logs out, and leaves neither secrets nor downloads behind', async () => {
    const secrets = () => [...native.stored.keys()].filter((key) => key.startsWith('capacitor-storage_'));
    await phone.show('TabsPage');
    await page.getByRole('tab', { name: '我的' }).click();
    await phone.tap('系统设置');
    await expect.poll(secrets).toHaveLength(1);
    // Plants a second secret, an unsaved follow-up, beside the one from the login. The logout has
    // to remove both.
    native.stored.set('capacitor-storage_followUp:open', '{}');
    await phone.tap('退出账号');
    await expect.poll(secrets).toEqual([]);
    await expect.poll(downloads).toEqual([]);
    await phone.open();
    await expect(page.getByRole('heading', { name: companyName })).toBeVisible();
  });
});

test('a follow-up survives when the phone ends the application for its camera', async ({
  native,
  phone,
  page,
  north,
}) => {
  north.company.admitsAll = true;
  native.stored.set('Api:LoginUser', JSON.stringify(storedLogin(north, '1001')));
  // From now on `getPhoto` never answers; the picture waits in `leftPicture` for the next start.
  native.isShortOfMemory = true;
  const copy = () => native.stored.get('capacitor-storage_followUp:open');
  const content = page.getByRole('textbox', { name: '跟进内容' });
  const photos = page.getByRole('button', { name: '删除PIC_1.jpg' });
  const begin = async () => {
    await phone.open('/#/customer-list');
    await page.getByText('济宁志强商贸有限公司').click();
    await phone.tap('新增');
    await phone.tap('跟进');
  };
  const takePhoto = async () => {
    await phone.tap('添加图片');
    await phone.tap('相机');
    // The phone puts the application away once the camera opens.
    await expect.poll(() => native.leftPicture).toBeTruthy();
    // Removes any earlier copy, so the poll below succeeds only if going to the background has
    // written a new one.
    native.stored.delete('capacitor-storage_followUp:open');
    await page.evaluate(() => {
      Object.defineProperty(document, 'hidden', { value: true });
      document.dispatchEvent(new Event('visibilitychange'));
    });
    await expect.poll(copy).toBeTruthy();
  };

  await begin();
  await takePhoto();
  // Opening the form again stands for the restart: the application gets the picture as an event
  // and has to put it back into this form.
  await begin();
  await expect(photos).toHaveCount(1);
  await expect(page.locator('progress')).toHaveCount(0);
  await content.fill('客户下周来看车');
  await takePhoto();
  await begin();
  await phone.sees('已恢复上次未保存的内容');
  await expect(content).toHaveValue('客户下周来看车');
  // One picture comes from the stored copy, the other from the camera after the restart.
  await expect(photos).toHaveCount(2);
  await phone.choose('继续跟进', '否');
  await phone.tap('保存');
  await phone.sees('保存成功');
  const { presell_visitors_back: followUps } = north.company.tables;
  const saved = followUps.find((row) => row['back_content'] === '客户下周来看车')!;
  expect(String(saved['img_urls']).split(';')).toHaveLength(2);
  // A copy left behind after the save would be offered again in the next follow-up.
  await expect.poll(copy).toBeUndefined();
});

test('new code is kept also when the user leaves before anything is drawn', async ({
  native,
  phone,
  page,
}) => {
  // A hidden page whose animation frames never come: if the confirmation waited for a frame to be
  // drawn, `isCodeConfirmed` would stay false.
  await page.addInitScript(() => {
    Object.defineProperty(document, 'hidden', { value: true });
    window.requestAnimationFrame = () => 0;
  });
  await phone.open();
  await expect.poll(() => native.isCodeConfirmed).toBe(true);
});
