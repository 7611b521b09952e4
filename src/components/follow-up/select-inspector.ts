/*
 * Lets the user tick colleagues in a list and closes with the ticked ones. The ticks start from
 * the ids in the text given and live in one signal, which the checkboxes read and change. Only
 * "确定" hands that signal's list to the caller, through the page's leave function.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { CheckerUser } from '@app/domain/follow-up/planned-follow-ups';
import { injectLeave } from '@app/core/navigation/page-opener';
import { PickerFrame } from '../picker/picker-frame';
import { AutoAvatarComponent } from '../staff/auto-avatar';

/** Chooses the colleagues who are to check a follow-up. */
@Component({
  selector: 'select-inspector',
  imports: [AutoAvatarComponent, IonButton, PickerFrame],
  template: `
    <picker-frame title="选择检查人">
      <ion-button slot="end" strong (click)="leave({ value: chosen() })">确定</ion-button>
      @for (user of data(); track user.user_id) {
        <label>
          <auto-avatar [src]="user.avatar_url" [name]="user.user_name" />
          <span>{{ user.user_name }}</span>
          <input type="checkbox" [checked]="chosen().includes(user)" (change)="toggle(user)" />
        </label>
      }
    </picker-frame>
  `,
  styleUrl: './select-inspector.scss',
})
export class SelectInspectorComponent {
  readonly leave = injectLeave<readonly CheckerUser[]>();

  readonly data = input<readonly CheckerUser[]>([]);
  /** The ids of the colleagues chosen so far, joined by ",". */
  readonly checker = input<string | null>();

  /** In the order in which they were ticked. */
  protected readonly chosen = linkedSignal((): readonly CheckerUser[] => {
    // With "3,7", the users 3 and 7 start ticked, in the order of the data, not of the text. Ids
    // without a user in the data are dropped. New data or a new text computes this again and
    // discards the user's ticks.
    const ids = (this.checker() ?? '').split(',');
    return this.data().filter(({ user_id }) => ids.includes(String(user_id)));
  });

  /**
   * Users are compared by identity, which works because the ticked ones are the very objects of
   * the data. Each change makes a new array, since a signal ignores an update that returns the
   * same one.
   */
  protected toggle(user: CheckerUser): void {
    this.chosen.update((chosen) =>
      chosen.includes(user) ? chosen.filter((other) => other !== user) : [...chosen, user],
    );
  }
}
