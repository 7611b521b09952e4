/*
 * Wraps a columns field and feeds it the columns of regions. The text passes through unchanged in
 * both directions, except that a missing value from the inner field becomes an empty text. Because
 * the names are plain values, a stored place can be shown before the columns have loaded.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Regions } from '@app/core/map/regions';
import { Latest } from '@app/core/server/latest';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** Chooses a province, a city and a county. The value is their names, joined by spaces. */
@Component({
  selector: 'region-select',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ColumnsField],
  template: `
    <columns-field
      [hasPlainValues]="true"
      [columns]="columns"
      [placeholder]="placeholder()"
      [value]="value()"
      [disabled]="isDisabled()"
      [isReadonly]="isReadonly()"
      (valueChange)="change($event ?? '')"
    />
  `,
  styleUrl: './field.scss',
})
export class RegionSelect extends ValueControl<string> {
  private readonly regions = inject(Regions);
  readonly placeholder = input('请选择');
  protected readonly columns = new Latest(() => this.regions.getColumns());
}
