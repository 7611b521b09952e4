import { Component, computed, inject, input, linkedSignal, output, signal, type Signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { caretDown } from 'ionicons/icons';
import { BackKey } from '@app/core/navigation/back-key';
import { PageOpener } from '@app/core/navigation/page-opener';
import { derive, type Answer } from '@app/domain/server/answer';
import {
  buildSelectColumns,
  textsOf,
  startValues,
  type SelectOption,
} from '@app/domain/select/select-columns';
import { formatDate, today } from '@app/domain/time/days';
import { pickColumns, pickDate } from '../picker/pick';

export interface ListFilterOption extends SelectOption {
  icon?: string;
}

/** One button above a list. Pages add fields of their own and find them again in the events' `target`. */
export interface ListFilterButton {
  type: 'menu' | 'button' | 'select' | 'date';
  title?: string;
  icon?: string;
  /** The options of a "menu". */
  options?: ListFilterOption[];
  /** The options of a "select". They may still be loading, and are requested again if they have failed. */
  choices?: Answer<readonly SelectOption[]>;
  /** The start value of a "menu". */
  value?: ListFilterOption['value'];
  /** The start value of a "date". Without it, today. */
  default?: string;
  /** The separator between the parts of a select's or a date's value. */
  join?: string;
  /** Without days, months are chosen; without months, years. */
  displayFormat?: string;
  /** The first and the last day that a date offers. */
  min?: string;
  max?: string;
  /** Highlights a "button" whose filter has conditions. */
  isChosen?: boolean;
}

type Value = string | number | null;

export interface MenuChange<Button extends ListFilterButton> {
  target: Button;
  value: Value;
  /** The chosen option; an empty record for one without a value. */
  current: Partial<ListFilterOption>;
}

/**
 * The filter buttons above a list: menus, linked columns, days, and plain buttons. It reports what is chosen; the page
 * keeps its own conditions, with the same start values.
 */
@Component({
  selector: 'list-filter-bar',
  imports: [IonIcon],
  templateUrl: './list-filter-bar.html',
  styleUrl: './list-filter-bar.scss',
  host: { '(keydown.escape)': 'opened.set(undefined)' },
})
export class ListFilterBarComponent<Button extends ListFilterButton> {
  private readonly pages = inject(PageOpener);
  protected readonly caretDown = caretDown;

  readonly buttons = input.required<readonly Button[]>();

  /** A menu was opened. If its options have failed to load, the page should request them again. */
  readonly optionsWanted = output();
  readonly buttonClick = output<{ target: Button }>();
  readonly menuChange = output<MenuChange<Button>>();
  readonly selectChange = output<{ target: Button; value: string[] }>();

  /** The start values. Later buttons change only labels and options. */
  private readonly starts = readOnce(this.buttons, startValue);
  private readonly values = readOnce(this.starts, (value) => value);
  protected readonly opened = signal<number | undefined>(undefined);

  constructor() {
    inject(BackKey).guard(
      () => !!this.menu(),
      () => this.opened.set(undefined),
    );
  }

  protected readonly shown = computed(() =>
    this.buttons().map((button, index) => {
      const value = this.values()[index];
      const isAsked = value !== this.starts()[index] && !!partsOf(button, value).join('');
      return { button, text: textOf(button, value), isChosen: button.isChosen ?? isAsked };
    }),
  );
  protected readonly menu = computed(() => {
    const index = this.opened();
    const options = index === undefined ? [] : (this.buttons()[index]?.options ?? []);
    return index !== undefined && options.length
      ? { index, options, value: this.values()[index] }
      : undefined;
  });

  /** Changes what a button shows, without an event. */
  setValue(index: number, value: Value): void {
    this.values.update((values) => Object.assign([...values], { [index]: value }));
  }

  protected async tap(index: number): Promise<void> {
    const button = this.buttons()[index];
    if (button.type === 'menu') {
      this.optionsWanted.emit();
      this.opened.update((opened) => (opened === index ? undefined : index));
    } else if (button.type === 'select' && button.choices) {
      const columns = derive(button.choices, buildSelectColumns);
      const values = partsOf(button, this.values()[index]);
      const chosen = await pickColumns(this.pages, { columns, values });
      if (chosen) this.report(index, chosen.join(separatorOf(button)));
    } else if (button.type === 'date') {
      const { displayFormat = 'D', min, max } = button;
      const unit = displayFormat.includes('D') ? 'day' : displayFormat.includes('M') ? 'month' : 'year';
      const day = await pickDate(this.pages, { value: String(this.values()[index]), unit, min, max });
      if (day) this.report(index, day);
    } else {
      this.buttonClick.emit({ target: button });
    }
  }

  private report(index: number, value: string): void {
    this.setValue(index, value);
    const target = this.buttons()[index];
    this.selectChange.emit({ target, value: partsOf(target, value) });
  }

  protected choose(index: number, { value }: ListFilterOption): void {
    const target = this.buttons()[index];
    this.setValue(index, value);
    this.opened.set(undefined);
    const current = (value && target.options?.find((option) => option.value === value)) || {};
    this.menuChange.emit({ target, value, current });
  }
}

function separatorOf(button: ListFilterButton): string {
  return button.join ?? '-';
}

/** Until something is chosen, a select has the first of its choices. */
function partsOf(button: ListFilterButton, value: Value): string[] {
  return value === null && button.type === 'select'
    ? startValues(button.choices?.value() ?? [])
    : String(value ?? '').split(separatorOf(button));
}

/** Reads each item only once: later changes in the source don't replace a result. */
function readOnce<Item, Result>(source: Signal<readonly Item[]>, read: (item: Item) => Result) {
  return linkedSignal<readonly Item[], Result[]>({
    source,
    computation: (items, before) =>
      items.map((item, index) => (index in (before?.value ?? []) ? before!.value[index] : read(item))),
  });
}

function startValue(button: ListFilterButton): Value {
  switch (button.type) {
    case 'menu':
      return button.value || (button.options?.filter((option) => option.default).at(-1)?.value ?? null);
    case 'date':
      return button.default || today();
    default:
      return null;
  }
}

function textOf(button: ListFilterButton, value: Value): string | undefined {
  switch (button.type) {
    case 'menu':
      return button.options?.find((option) => option.value === value)?.label ?? button.title;
    case 'select': {
      const texts = textsOf(buildSelectColumns(button.choices?.value() ?? []), partsOf(button, value));
      return texts.join(separatorOf(button)).trim() || button.title;
    }
    case 'date':
      return formatDate(value, button.displayFormat ?? 'YYYY-MM-DD');
    case 'button':
      return button.title;
  }
}
