import { inject, Injectable, Injector } from '@angular/core';

/** Short messages. The newest takes the place of the one before, and an equal one is not said twice. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly injector = inject(Injector);
  private current?: { message: string; toast: Promise<HTMLIonToastElement> };

  async show(message: string, duration = 3000, position: 'top' | 'bottom' = 'top'): Promise<void> {
    if (this.current?.message === message) return;
    void this.current?.toast.then((toast) => toast.dismiss());
    const current = { message, toast: this.create({ message, duration, position }) };
    this.current = current;
    const toast = await current.toast;
    void toast.onDidDismiss().then(() => {
      if (this.current === current) this.current = undefined;
    });
    await toast.present();
  }

  /** The first message brings what draws it; the application's start does without. */
  private async create(options: { message: string; duration: number; position: 'top' | 'bottom' }) {
    const { ToastController } = await import('@ionic/angular/toast-controller');
    return this.injector.get(ToastController).create(options);
  }
}
