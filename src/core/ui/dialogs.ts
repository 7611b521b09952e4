import { inject, Injectable, Injector } from '@angular/core';
import type { AlertInput } from '@ionic/angular';

/** Questions over the page. Each resolves with the text of the tapped button, or with nothing when it was left. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private isOpening = false;

  async ask(header: string, message: string, ...buttons: string[]): Promise<string | undefined> {
    return (await this.alert({ header, message }, buttons)).button;
  }

  async offer(header: string, ...buttons: string[]): Promise<string | undefined> {
    const sheet = await this.open(async () => {
      const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
      return this.injector.get(ActionSheetController).create({ header, buttons: buttons.map(toButton) });
    });
    return tapped(buttons, (await sheet?.onDidDismiss())?.role);
  }

  /** Offers one of several texts; `choice` is the index of the chosen one. At first it is the first, or with `isOpen` none. */
  async askForOne(
    { header, isOpen = false }: { header: string; isOpen?: boolean },
    options: readonly string[],
    ...buttons: string[]
  ) {
    const inputs = options.map((label, value): AlertInput => ({
      type: 'radio',
      label,
      value,
      checked: !value && !isOpen,
    }));
    const { button, values } = await this.alert({ header, inputs }, buttons);
    return { button, choice: values as number | undefined };
  }

  async askForText(header: string, placeholder: string, ...buttons: string[]) {
    const inputs: AlertInput[] = [{ name: 'text', placeholder, attributes: { 'aria-label': placeholder } }];
    const { button, values } = await this.alert({ header, inputs }, buttons);
    return { button, text: (values as { text?: string } | undefined)?.text?.trim() ?? '' };
  }

  private async alert(
    content: { header: string; message?: string; inputs?: AlertInput[] },
    buttons: readonly string[],
  ): Promise<{ button?: string; values?: unknown }> {
    const alert = await this.open(async () => {
      const { AlertController } = await import('@ionic/angular/alert-controller');
      return this.injector.get(AlertController).create({ ...content, buttons: buttons.map(toButton) });
    });
    const answer = await alert?.onDidDismiss<{ values?: unknown }>();
    return { button: tapped(buttons, answer?.role), values: answer?.data?.values };
  }

  /** A second tap while a question opens must not ask it twice. */
  private async open<Overlay extends { present(): Promise<void> }>(
    create: () => Promise<Overlay>,
  ): Promise<Overlay | undefined> {
    if (this.isOpening) return undefined;
    this.isOpening = true;
    try {
      const overlay = await create();
      await overlay.present();
      return overlay;
    } finally {
      this.isOpening = false;
    }
  }
}

function toButton(text: string) {
  return { text, role: text === '取消' ? 'cancel' : text };
}

function tapped(buttons: readonly string[], role: string | undefined): string | undefined {
  return buttons.find((button) => button === role);
}
