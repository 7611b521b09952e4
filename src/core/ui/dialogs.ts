import { inject, Injectable, Injector, type DestroyRef } from '@angular/core';
import type { AlertInput } from '@ionic/angular';
import { move } from '../navigation/overlays';
import { noteNewSight } from '../navigation/second-taps';
import { leaveField } from './leave-field';

interface Answer {
  role?: string;
  data?: { values?: unknown };
}

interface Question {
  present(): Promise<void>;
  dismiss(): Promise<boolean>;
  addEventListener(event: 'input', listener: (event: Event) => void): void;
  onDidDismiss(): Promise<Answer>;
}

interface TextQuestion {
  header: string;
  message?: string;
  placeholder: string;
  /** Takes several lines. */
  isLong?: boolean;
  /** The text in the field at first. */
  value?: string;
}

/** Asks whether to give up what was typed or changed. The second button gives it up. */
export interface DropQuestion {
  header: string;
  message?: string;
  buttons: [string, string];
}

/** Questions over the page. Each resolves with the text of the tapped button, or with nothing when it was left. */
@Injectable({ providedIn: 'root' })
export class Dialogs {
  private readonly injector = inject(Injector);
  private readonly asked = new Set<string>();
  private lastAnswer: Promise<unknown> = Promise.resolve();

  async ask(header: string, message: string, ...buttons: string[]): Promise<string | undefined> {
    return (await this.alert({ header, message }, buttons)).button;
  }

  /**
   * Gives true if the user gives up his changes on a page. The question closes with the page, which may still happen by
   * a save.
   */
  async askToDrop(page: DestroyRef, { buttons, ...texts }: DropQuestion): Promise<boolean> {
    const goWithPage = (question: Question) => {
      if (!page.destroyed) page.onDestroy(() => void question.dismiss());
    };
    return (await this.alert(texts, buttons, goWithPage)).button === buttons[1];
  }

  /** Offers several actions. The header can be left out if the buttons are clear without it. */
  offer(header: string | undefined, ...buttons: string[]): Promise<string | undefined> {
    return this.actions({ header }, buttons);
  }

  /** Like `offer`, but a tap beside the buttons doesn't close the question. */
  insist(header: string, ...buttons: string[]): Promise<string | undefined> {
    return this.actions({ header, backdropDismiss: false }, buttons);
  }

  private async actions(
    look: { header?: string; backdropDismiss?: boolean },
    buttons: readonly string[],
  ): Promise<string | undefined> {
    const content = { ...look, buttons: buttons.map(toButton) };
    const answer = await this.inTurn(content, async () => {
      const { ActionSheetController } = await import('@ionic/angular/action-sheet-controller');
      return this.injector.get(ActionSheetController).create(content);
    });
    return tapped(buttons, answer?.role);
  }

  /**
   * Lets the user choose one of several texts; `choice` is its index. The first one is chosen already, unless `hasNoPreset`
   * is true.
   */
  async askForOne(
    { header, hasNoPreset = false }: { header: string; hasNoPreset?: boolean },
    options: readonly string[],
    ...buttons: string[]
  ) {
    const inputs = options.map((label, value): AlertInput => ({
      type: 'radio',
      label,
      value,
      checked: !value && !hasNoPreset,
    }));
    const { button, values } = await this.alert({ header, inputs }, buttons);
    return { button, choice: values as number | undefined };
  }

  /** Gives the text that was typed, however the question was closed. */
  async askForText({ placeholder, isLong, value, ...texts }: TextQuestion, ...buttons: string[]) {
    const type = isLong ? 'textarea' : 'text';
    const attributes = { 'aria-label': placeholder };
    const inputs: AlertInput[] = [{ name: 'text', type, placeholder, value, attributes }];
    let text = value ?? '';
    const listen = (question: Question) =>
      question.addEventListener('input', ({ target }) => (text = (target as HTMLInputElement).value));
    const { button } = await this.alert({ ...texts, inputs }, buttons, listen);
    return { button, text: text.trim() };
  }

  private async alert(
    content: { header: string; message?: string; inputs?: AlertInput[] },
    buttons: readonly string[],
    prepare?: (question: Question) => void,
  ): Promise<{ button?: string; values?: unknown }> {
    const answer = await this.inTurn(content, async () => {
      const { AlertController } = await import('@ionic/angular/alert-controller');
      const controller = this.injector.get(AlertController);
      const question = await controller.create({ ...content, buttons: buttons.map(toButton) });
      prepare?.(question);
      return question;
    });
    return { button: tapped(buttons, answer?.role), values: answer?.data?.values };
  }

  /**
   * Shows one question at a time. An equal question that comes before the answer is ignored, since it comes from a
   * second tap.
   */
  private async inTurn(content: object, create: () => Promise<Question>): Promise<Answer | undefined> {
    const text = JSON.stringify(content);
    if (this.asked.has(text)) return undefined;
    this.asked.add(text);
    const answer = this.lastAnswer.then(async () => {
      const question = await move(async () => {
        const question = await create();
        // Otherwise the closing question would give the focus back to the field, which scrolls the page and opens the
        // keyboard.
        leaveField();
        await question.present();
        noteNewSight();
        return question;
      });
      return question.onDidDismiss();
    });
    this.lastAnswer = answer.catch(() => undefined);
    return answer.finally(() => this.asked.delete(text));
  }
}

const takesAway = /^(放弃|删除|作废|不再跟进)/;

function toButton(text: string) {
  return {
    text,
    role: ['取消', '关闭'].includes(text) ? 'cancel' : text,
    cssClass: takesAway.test(text) ? 'takes-away' : '',
  };
}

function tapped(buttons: readonly string[], role: string | undefined): string | undefined {
  return buttons.find((button) => button === role);
}
