import { pickerOpener } from '../picker/picker-opener';

/** Shows the picture at an address on the whole screen. */
export const showPhoto = pickerOpener(async () => (await import('./photo-viewer')).PhotoViewer);
