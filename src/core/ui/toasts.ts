import { inject, Injectable } from '@angular/core';
import { ToastController } from '@ionic/angular';

/** Short messages. The newest takes the place of the one before, and an equal one is not said twice. */
@Injectable({ providedIn: 'root' })
export class Toasts {
  private readonly toasts = inject(ToastController);
  private current?: { message: string; toast: Promise<HTMLIonToastElement> };

  async show(message: string, duration = 3000, position: 'top' | 'bottom' = 'top'): Promise<void> {
    if (this.current?.message === message) return;
    void this.current?.toast.then((toast) => toast.dismiss());
    const current = { message, toast: this.toasts.create({ message, duration, position }) };
    this.current = current;
    const toast = await current.toast;
    void toast.onDidDismiss().then(() => {
      if (this.current === current) this.current = undefined;
    });
    await toast.present();
  }
}
