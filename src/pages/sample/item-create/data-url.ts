/**
 * Loads a file and gives it as a `data:` address. With `size`, a picture is scaled to fit a square of so many pixels.
 */
export async function toDataUrl(address: string, size?: number): Promise<string> {
  const file = await (await fetch(address)).blob();
  if (!size) return readWhole(file);
  const picture = await createImageBitmap(file);
  const scale = Math.min(1, size / Math.max(picture.width, picture.height));
  const canvas = document.createElement('canvas');
  canvas.width = picture.width * scale;
  canvas.height = picture.height * scale;
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg');
}

function readWhole(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
