/*
 * Lists leads in a picker frame and leaves with the one that is tapped. The opener gets back the
 * same object that it passed in `visitors`, not a copy.
 */
import { Component, input, type OnInit } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';
import { PickerFrame } from '../picker/picker-frame';
import { CustomerClueItemComponent } from './customer-clue-item';

/** Chooses one of the given leads. Without any leads, it closes at once. */
@Component({
  selector: 'clue-selector',
  imports: [CustomerClueItemComponent, PickerFrame],
  template: `
    <picker-frame title="选择线索">
      @for (clue of visitors(); track clue.visitor_no) {
        <customer-clue-item [clue]="clue" (click)="leave({ value: clue })" />
      }
    </picker-frame>
  `,
})
export class ClueSelectorComponent implements OnInit {
  readonly leave = injectLeave<IntentionClue>();
  readonly visitors = input<readonly IntentionClue[]>([]);

  ngOnInit(): void {
    // The inputs are set by now, which they aren't in the constructor. Leaving without an argument
    // gives the opener no lead.
    if (!this.visitors().length) void this.leave();
  }
}
