import { inject, Injectable } from '@angular/core';
import type { Region } from '@app/domain/map/region-table';
import { buildSelectColumns, type PickerColumn, type SelectOption } from '@app/domain/select/select-columns';
import { OwnFiles } from './own-files';

/** The names of China's provinces, cities and counties. */
@Injectable({ providedIn: 'root' })
export class Regions {
  private readonly files = inject(OwnFiles);
  private columns?: PickerColumn[];

  getTable(): Promise<Region[]> {
    return this.files.read('tables/cities.json');
  }

  /** A column for each level; a region's name is also its value. */
  async getColumns(): Promise<PickerColumn[]> {
    const regions = await this.getTable();
    return (this.columns ??= buildSelectColumns(regions.map(toOption)));
  }

  /** Some cities have no counties to choose from. Until a city is chosen, counties are expected. */
  async hasCounties(city: string | null | undefined): Promise<boolean> {
    if (!city) return true;
    const counties = (await this.getColumns())[2].options;
    return counties.some(({ parentVal }) => parentVal === city);
  }
}

function toOption({ name, children }: Region): SelectOption {
  return { label: name, value: name, children: children?.map(toOption) };
}
