import { Component, inject, signal, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Regions } from '@app/core/map/regions';
import type { PickerColumn } from '@app/domain/select/select-columns';
import { ColumnsField } from './columns-field';
import { ValueControl } from './value-control';

/** A province, a city and a county: their names, joined by blanks. */
@Component({
  selector: 'region-select',
  imports: [ColumnsField, FormsModule],
  template: `<columns-field
    [hasPlainValues]="true"
    [columns]="columns()"
    [ngModel]="value()"
    (ngModelChange)="change($event)"
  />`,
})
export class RegionSelect extends ValueControl<string> implements OnInit {
  private readonly regions = inject(Regions);
  protected readonly columns = signal<readonly PickerColumn[]>([]);

  async ngOnInit(): Promise<void> {
    this.columns.set(await this.regions.getColumns().catch(() => []));
  }
}
