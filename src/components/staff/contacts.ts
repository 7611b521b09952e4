/*
 * Loads the phone's contacts once, gives each name its readings, and offers the people as a
 * searchable list under letters. `load` prepares the entries, `rows` filters them again with each
 * change of the search text, and `select` closes the picker with a name and usually a number. Only
 * entries with at least one number and one reading get into the list, and both `rows` and `select`
 * rely on that.
 */
import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Dialogs } from '@app/core/ui/dialogs';
import { Work } from '@app/core/ui/work';
import { withLetters } from '@app/domain/staff/staff-contact';
import { ChineseReadings, liesInChain } from '@app/domain/text/readings';
import { phoneDigits } from '@app/domain/text/typed-text';
import { AddressBook } from '@app/phone/address-book';
import { AutoAvatarComponent } from './auto-avatar';
import { EmptyListView } from '../page/empty-list-view';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/**
 * The outer list of `readings` follows the name, and each inner list holds the choices at that
 * place. `initials` has the same shape with only first letters, worked out once so that a search
 * needn't do it for each entry.
 */
interface Entry {
  name: string;
  numbers: string[];
  readings: string[][];
  initials: string[][];
}

/** Chooses a person with a Chinese name from the phone's address book, and one of the person's numbers. */
@Component({
  selector: 'contacts',
  imports: [AutoAvatarComponent, EmptyListView, LongList, PickerFrame, PickRow],
  templateUrl: './contacts.html',
  styleUrl: './contacts.scss',
})
export class ContactsComponent implements OnInit {
  private readonly addressBook = inject(AddressBook);
  private readonly dialogs = inject(Dialogs);
  private readonly work = new Work();
  readonly leave = injectLeave<{ displayName: string; phoneNumber?: string }>();

  /** Undefined until the address book has answered. */
  protected readonly entries = signal<readonly Entry[] | undefined>(undefined);
  protected readonly searchText = signal('');
  /**
   * Taking `readings[0][0]` relies on `load` having removed names without readings. With several
   * choices, the first one decides the letter.
   */
  protected readonly rows = computed(() =>
    withLetters(
      (this.entries() ?? []).filter((entry) => isFound(entry, this.searchText())),
      (entry) => entry.readings[0][0],
    ),
  );

  async ngOnInit(): Promise<void> {
    // If the address book can't be read, the list is empty.
    const answer = await this.work.ask(() => this.load().catch(() => []));
    // An answer without a result also ends as an empty list; undefined would still mean that the
    // address book hasn't answered.
    this.entries.set(answer?.result ?? []);
  }

  private async load(): Promise<Entry[]> {
    // The table of readings is imported on demand, at the same time as the contacts are read.
    const [contacts, { default: table }] = await Promise.all([
      this.addressBook.getContacts(),
      import('@app/domain/text/readings.json'),
    ]);
    const chinese = new ChineseReadings(table);
    const entries = contacts.map(({ name, numbers }) => {
      const readings = chinese.of(name);
      // Choices such as ['zhang', 'san'] at one place become ['z', 's'].
      return { name, numbers, readings, initials: readings.map((choices) => choices.map((text) => text[0])) };
    });
    // Drops people who can't be called, and names for which no reading was found.
    return entries.filter(({ numbers, readings }) => numbers.length && readings.length);
  }

  protected async select({ name: displayName, numbers }: Entry): Promise<void> {
    // A single number needs no question, so the picker closes at once.
    if (numbers.length === 1)
      return this.leave({ value: { displayName, phoneNumber: phoneDigits(numbers[0]) } });
    // Repeated numbers are offered once. They are compared as written, so two spellings of one
    // number both remain, and `choice` is an index into this shorter list.
    const offered = [...new Set(numbers)];
    const { button, choice } = await this.dialogs.askForOne(
      { header: '请选择一个电话号码', hasNoPreset: true },
      offered,
      '取消',
      '确定',
    );
    // Any other button keeps the picker open, so that another person can be chosen.
    if (button !== '确定') return;
    // Nothing is preset in the dialog, so it can be confirmed without a choice. The name is then
    // given back without a number.
    const number = choice === undefined ? undefined : phoneDigits(offered[choice]);
    await this.leave({ value: { displayName, phoneNumber: number } });
  }
}

/**
 * One match is enough: in the name, a number as written or reduced by `phoneDigits`, the readings
 * or the initials. An empty text lies in every name, so all entries show before a search.
 */
function isFound({ name, numbers, readings, initials }: Entry, text: string): boolean {
  return (
    name.includes(text) ||
    numbers.some((number) => number.includes(text) || phoneDigits(number).includes(text)) ||
    liesInChain(readings, text) ||
    liesInChain(initials, text)
  );
}
