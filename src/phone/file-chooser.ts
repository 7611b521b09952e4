import { inject, Injectable } from '@angular/core';
import type { Photo } from '@capacitor/camera';
import { toSafeName } from '@app/domain/files/stored-names';
import { randomId } from '@app/domain/text/random-id';
import { PhonePlatform } from './phone-platform';

/** A file on the phone, with a name that every server can keep. In a browser its path is an object URL. */
export interface PhoneFile {
  path: string;
  name: string;
}

/** Found in a plugin's failure when the user went back without a choice. */
const cancelled = /cancel/i;

/** Lets the user take a picture or choose a file. Gives null when the user goes back without one. */
@Injectable({ providedIn: 'root' })
export class FileChooser {
  private readonly platform = inject(PhonePlatform);

  /** Other files than pictures can be chosen on phones only. */
  readonly choosesFiles = this.platform.isNative;

  async getPicture(source: 'camera' | 'album'): Promise<PhoneFile | null> {
    if (!this.platform.isNative) return chooseInBrowser(source);
    // The camera plugin gives album pictures paths that not every Android phone lets the application read.
    if (this.platform.name === 'android') return source === 'album' ? pick('pickImages') : takeOnAndroid();
    const { Camera, MediaTypeSelection } = await import('@capacitor/camera');
    return orNothing(async () => {
      if (source === 'camera')
        return keep((await Camera.takePhoto({ quality: 100, saveToGallery: true })).uri);
      const { results } = await Camera.chooseFromGallery({ mediaType: MediaTypeSelection.Photo, limit: 1 });
      return keep(results[0]?.uri);
    });
  }

  getFile(): Promise<PhoneFile | null> {
    return pick('pickFiles');
  }

  /**
   * Some Android phones end the application while its camera is open. After the next start, the picture is handed over.
   */
  async onLeftPicture(listener: (file: PhoneFile) => void): Promise<void> {
    if (this.platform.name !== 'android') return;
    const { App } = await import('@capacitor/app');
    await App.addListener('appRestoredResult', async ({ pluginId, data }) => {
      const file = pluginId === 'Camera' ? await keep((data as Photo | undefined)?.path) : null;
      if (file) listener(file);
    });
  }
}

/** Uses the older `getPhoto`, since `takePhoto` loses the photo if Android ends the application meanwhile. */
async function takeOnAndroid(): Promise<PhoneFile | null> {
  const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera');
  const [source, resultType] = [CameraSource.Camera, CameraResultType.Uri];
  const options = { quality: 100, saveToGallery: true, source, resultType };
  return orNothing(async () => keep((await Camera.getPhoto(options)).path));
}

async function pick(kind: 'pickFiles' | 'pickImages'): Promise<PhoneFile | null> {
  const { FilePicker } = await import('@capawesome/capacitor-file-picker');
  return orNothing(async () => {
    const [file] = (await FilePicker[kind]({ limit: 1 })).files;
    return keep(file?.path, file?.name);
  });
}

async function orNothing<Result>(choose: () => Promise<Result>): Promise<Result | null> {
  try {
    return await choose();
  } catch (failure) {
    if (cancelled.test(String((failure as { message?: string }).message))) return null;
    throw failure;
  }
}

/**
 * Copies the file, unless it can stay where it is. Another application's file can only be read now, and not by the
 * transfer service. That service also takes the file's name from its path, so the path must end with a safe name.
 */
async function keep(path = '', originalName = path.split('/').at(-1) ?? ''): Promise<PhoneFile | null> {
  const name = toSafeName(originalName);
  if (!path.startsWith('content:') && name === originalName) return path ? { path, name } : null;
  const [{ FilePicker }, { Directory, Filesystem }] = await Promise.all([
    import('@capawesome/capacitor-file-picker'),
    import('@capacitor/filesystem'),
  ]);
  const folder = randomId();
  const directory = Directory.Cache;
  await Filesystem.mkdir({ path: folder, directory });
  const { uri } = await Filesystem.getUri({ path: `${folder}/${name}`, directory });
  await FilePicker.copyFile({ from: path, to: uri, overwrite: true });
  return { path: uri, name };
}

function chooseInBrowser(source: 'camera' | 'album'): Promise<PhoneFile | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/*';
  if (source === 'camera') input.capture = 'environment';
  return new Promise((resolve) => {
    input.oncancel = () => resolve(null);
    input.onchange = () => {
      const file = input.files?.[0];
      resolve(file ? { path: URL.createObjectURL(file), name: toSafeName(file.name) } : null);
    };
    input.click();
  });
}
