import { inject, Injectable, Injector } from '@angular/core';

/** Short messages. The newest takes the place of the one before, and an equal one is not said twice. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly injector = inject(Injector);
  private current?: { message: string; toast: Promise<HTMLIonToastElement | undefined> };

  async show(message: string, duration = 3000, position: 'top' | 'bottom' = 'top'): Promise<void> {
    if (this.current?.message === message) return;
    void this.current?.toast.then((toast) => toast?.dismiss());
    const current = { message, toast: this.create({ message, duration, position }) };
    const forget = () => {
      if (this.current === current) this.current = undefined;
    };
    this.current = current;
    const toast = await current.toast;
    if (!toast) return forget();
    void toast.onDidDismiss().then(forget);
    await toast.present();
  }

  /** Brings what draws a message, so that it is there when the connection is not. */
  prepare() {
    return import('@ionic/angular/toast-controller');
  }

  private async create(options: { message: string; duration: number; position: 'top' | 'bottom' }) {
    try {
      const { ToastController } = await this.prepare();
      return await this.injector.get(ToastController).create(options);
    } catch (failure) {
      console.warn(options.message, failure);
      return undefined;
    }
  }
}
