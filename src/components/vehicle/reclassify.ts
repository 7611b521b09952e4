/*
 * Sorts a flat list of colour records into common colours, colour groups and the members of the
 * chosen group, each as one picker column. `level` names the fields that link a record to its
 * parent, so the same code works with differently named ids. All columns are computed from
 * `records`, and `members` also follows `group`.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { PickerColumn } from '@app/domain/select/select-columns';
import { ItemSelectorComponent } from '../form/item-selector';
import { EmptyListView } from '../page/empty-list-view';
import { PickerFrame } from '../picker/picker-frame';

type ColourRecord = Readonly<Record<string, unknown>>;

/** Chooses a vehicle's colour, either a common one or one of a colour group. Gives its text, or "" for no colour. */
@Component({
  selector: 'reclassify',
  imports: [EmptyListView, FormsModule, IonButton, ItemSelectorComponent, PickerFrame],
  templateUrl: './reclassify.html',
  styleUrl: './reclassify.scss',
})
export class ReclassifyComponent {
  readonly leave = injectLeave<string>();

  /** The names of the fields for a record's id and its parent's id. */
  readonly level = input.required<readonly [string, string]>();
  /**
   * May be null or undefined, which counts as no records.
   */
  readonly data = input<readonly ColourRecord[] | null>();
  /** The present colour is the first element. */
  readonly value = input<readonly string[]>([]);

  protected readonly records = computed(() => this.data() ?? []);
  /**
   * Records with an empty parent field. Say 1 and 2 have no parent and 3 has the parent 2: then 1
   * is a common colour, 2 is a group and 3 is its member.
   */
  private readonly roots = computed(() => this.records().filter((record) => !record[this.level()[1]]));
  /**
   * An array with one id, as picker columns give one value each. It is set anew when the roots
   * change and is empty without records.
   */
  protected readonly group = linkedSignal((): readonly string[] => this.roots().slice(0, 1).map(this.idOf));

  protected readonly commonColours = computed(() =>
    asColumns(this.roots().filter((root) => !this.childrenOf(this.idOf(root)).length)),
  );
  protected readonly groups = computed(() =>
    asColumns(
      this.roots().filter((root) => this.childrenOf(this.idOf(root)).length),
      this.idOf,
    ),
  );
  /**
   * Without a group the id is undefined, which matches no record.
   */
  protected readonly members = computed(() => asColumns(this.childrenOf(this.group()[0])));

  /**
   * Ids become texts so that 2 and "2" are equal. An arrow function keeps `this` when passed to
   * `map`.
   */
  private readonly idOf = (record: ColourRecord) => String(record[this.level()[0]]);

  private childrenOf(id: string | undefined): ColourRecord[] {
    return this.records().filter((record) => {
      const parent = record[this.level()[1]];
      // The parent is tested before its conversion, since `String(null)` would be a real text.
      return parent && String(parent) === id;
    });
  }
}

/**
 * A record without `data` gives an empty text.
 */
const textOf = (record: ColourRecord) => String(record['data'] ?? '');

/**
 * A colour's value is its text, which is what the page returns. Groups pass `idOf` instead,
 * because their members are found by id.
 */
function asColumns(records: readonly ColourRecord[], valueOf = textOf): PickerColumn[] {
  return [{ options: records.map((record) => ({ text: textOf(record), value: valueOf(record) })) }];
}
