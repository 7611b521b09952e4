import { ChangeDetectionStrategy, Component, computed, inject, input, type OnInit } from '@angular/core';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** Chooses one of the user's stations and one of its departments. The value is their ids, joined by a space. */
@Component({
  selector: 'unit-select',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ColumnsField],
  template: `
    <columns-field
      [columns]="columns"
      placeholder="点击选择"
      [value]="shown()"
      [disabled]="isDisabled()"
      [isReadonly]="isReadonly()"
      (valueChange)="change($event ?? '')"
    />
  `,
  styleUrl: './field.scss',
})
export class UnitSelect extends ValueControl<string> implements OnInit {
  private readonly unit = inject(UnitOptions);

  /**
   * Offers only the stations where the user may work with this module of the server. "All stations" isn't offered then.
   */
  readonly module = input<string>();

  protected readonly columns = new Latest(async () =>
    buildSelectColumns(await this.unit.options(this.module())),
  );
  /** An empty value is shown as "all stations", where this is offered. */
  protected readonly shown = computed(() => this.value() || (this.module() ? '' : ' '));

  ngOnInit(): void {
    this.columns.prepare();
  }
}
