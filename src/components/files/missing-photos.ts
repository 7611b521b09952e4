import type { Dialogs } from '@app/core/ui/dialogs';

/** Asks whether to save a record without the photos that couldn't be uploaded. */
export async function doWithoutPhotos(dialogs: Dialogs): Promise<boolean> {
  const question = '部分图片未上传成功，确定保存？';
  return (await dialogs.ask('图片未上传', question, '取消', '确定')) === '确定';
}
