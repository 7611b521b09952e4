import { pickerOpener } from '../picker/picker-opener';

/** A picture by its address, over the whole screen. */
export const showPhoto = pickerOpener(async () => (await import('./photo-viewer')).PhotoViewer);
