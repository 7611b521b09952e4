import { ChangeDetectionStrategy, Component, computed, inject, input, type OnInit } from '@angular/core';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** A station of the user's and one of its departments: their ids, joined by a blank. */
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

  /** Only where the user may work with this module of the server. One station has to be chosen then. */
  readonly module = input<string>();

  protected readonly columns = new Latest(async () =>
    buildSelectColumns(await this.unit.options(this.module())),
  );
  /** All of them show as chosen where they are offered. */
  protected readonly shown = computed(() => this.value() || (this.module() ? '' : ' '));

  ngOnInit(): void {
    this.columns.prepare();
  }
}
