import { Component, input, output } from '@angular/core';
import { chevronForward } from 'ionicons/icons';
import type { Fact } from '@app/domain/text/fact';
import { CallButton } from '../customer/call-button';
import { LightIcon } from '../page/light-icon';
import { Tapped } from '../page/tapped';

/** The facts of a record, two on a line: `<fact-grid class="card" [facts]="facts()" />`. */
@Component({
  selector: 'fact-grid',
  imports: [CallButton, LightIcon, Tapped],
  templateUrl: './fact-grid.html',
  styleUrl: './fact-grid.scss',
})
export class FactGrid {
  readonly facts = input.required<readonly Fact[]>();
  /** Emitted with `opens` of the tapped fact. */
  readonly opened = output<string>();
  readonly tapped = output<Fact>();
  protected readonly arrow = chevronForward;
}
