import { inject, Injectable } from '@angular/core';
import { prepareOutlines, type RegionOutlines } from '@app/domain/map/outlines';
import type { Position } from '@app/domain/map/position';
import { centreOf, type CoordData } from '@app/domain/map/region-centre';
import { mapFileOf } from '@app/domain/map/region-files';
import { wholeCountry, type RegionPlace } from '@app/domain/map/region-place';
import { fitAddress, namesWithin } from '@app/domain/map/region-table';
import { MapProvider } from './map-provider';
import type { MapAddress } from './map-script';
import { OwnFiles } from './own-files';
import { Regions } from './regions';

/** Whether the build contains the outlines and centres of counties, which are not free for commercial use. */
declare const HAS_COUNTY_OUTLINES: boolean;

/** A region with the regions within it. */
export interface RegionMap {
  place: RegionPlace;
  /** The full names of the regions within it. */
  names: readonly string[];
  /** The outlines of these regions; a county has none, and a city may lack them. */
  mapData?: RegionOutlines;
}

/** Outlines and centres of China's regions. */
@Injectable({ providedIn: 'root' })
export class RegionMaps {
  private readonly files = inject(OwnFiles);
  private readonly provider = inject(MapProvider);
  private readonly regions = inject(Regions);
  private readonly hasCountyOutlines = HAS_COUNTY_OUTLINES;
  private readonly prepared = new Map<string, RegionOutlines>();

  /** The map of a place, or of the whole country if the region table lacks the place. */
  async load(place: RegionPlace): Promise<RegionMap> {
    if (place.mapLevel === 'area') return { place, names: [] };
    const outlines = this.readOutlines(place);
    const [regions, mapData] = await Promise.all([
      this.regions.getTable(),
      // A city's counties can be listed without their outlines, so a failure isn't reported.
      place.mapLevel === 'city' ? outlines.catch(() => undefined) : outlines,
    ]);
    const names = namesWithin(regions, place);
    return names ? { place, names, mapData } : this.load(wholeCountry);
  }

  /** Gives the same object each time for a region, so that a chart stays where the user has moved it. */
  private async readOutlines(place: RegionPlace): Promise<RegionOutlines | undefined> {
    const file = mapFileOf(place, this.hasCountyOutlines);
    if (!file) return undefined;
    const outlines = await this.files.read<RegionOutlines>(`map/${file.path}.json`);
    const name = file.region ?? file.path;
    const known = this.prepared.get(name) ?? prepareOutlines(outlines, file.region);
    this.prepared.set(name, known);
    return known;
  }

  /** The middle of a county, or else of its city. */
  async getCenter(place: RegionPlace): Promise<Position> {
    const files = ['tables/coords.json', ...(this.hasCountyOutlines ? ['tables/county-coords.json'] : [])];
    const table = (await Promise.all(files.map((file) => this.files.read<CoordData[]>(file)))).flat();
    const { city, area } = place;
    return (
      centreOf(table, place) ??
      this.provider
        .getPoint(area ?? city, city)
        .catch((failure) => centreOf(table, { city, area: null }) ?? Promise.reject(failure))
    );
  }

  /** The county of an address, by the names of the region table; nothing for an address abroad. */
  async fitAddress({ addressComponents }: MapAddress): Promise<RegionPlace | undefined> {
    return fitAddress(await this.regions.getTable(), addressComponents);
  }
}
