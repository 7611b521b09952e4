import { Injectable } from '@angular/core';
import { buildSelectColumns, type PickerColumn, type SelectOption } from '@app/domain/select/select-columns';

interface Region {
  name: string;
  children?: Region[];
}

/** The names of China's provinces, cities and counties. */
@Injectable({ providedIn: 'root' })
export class Regions {
  private columns?: Promise<PickerColumn[]>;

  /** A column for each level; a region's name is also its value. */
  getColumns(): Promise<PickerColumn[]> {
    this.columns ??= fetch('assets/tables/cities.json')
      .then((response) => response.json())
      .then((regions: Region[]) => buildSelectColumns(regions.map(toOption)));
    this.columns.catch(() => (this.columns = undefined));
    return this.columns;
  }

  /** In some cities there are none to choose from. */
  async hasCounties(city: string): Promise<boolean> {
    const counties = (await this.getColumns())[2].options;
    return counties.some(({ parentVal }) => parentVal === city);
  }
}

function toOption({ name, children }: Region): SelectOption {
  return { label: name, value: name, children: children?.map(toOption) };
}
