import { Component, input, linkedSignal, output } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { isComposing } from '@app/core/ui/composition';
import { readTyped } from '@app/domain/text/typed-text';
import { SearchNames } from './search-names';

/**
 * A search field. `searched` is emitted when the text is committed or cleared, `typed` at each keystroke. Both give what
 * the text means, since names and numbers are often pasted.
 */
@Component({
  selector: 'search-field',
  imports: [IonSearchbar, SearchNames],
  template: `
    <ion-searchbar
      enterkeyhint="search"
      [placeholder]="total() === undefined ? placeholder() : '共' + total() + unit()"
      [value]="shown()"
      (ionInput)="enter($event.detail.value ?? '')"
      (keydown.enter)="repeat($event)"
      (ionChange)="search($event.detail.value)"
      (ionClear)="search('')"
    />
  `,
  styles: ':host { display: block; }',
})
export class SearchField {
  readonly placeholder = input('搜索');
  /** The number of rows in the list. If it is known, it replaces the placeholder. */
  readonly total = input<number>();
  readonly unit = input('');
  /** The text in the field, if the page sets it. */
  readonly text = input('');
  readonly typed = output<string>();
  readonly searched = output<string>();
  private readonly lastSearch = linkedSignal(() => this.text());
  /** The typed text stays as it is while the page's text means the same. The user may be about to type a further word. */
  protected readonly shown = linkedSignal<string, string>({
    source: this.text,
    computation: (text, before) => (before && readTyped(before.value) === text ? before.value : text),
  });

  protected enter(text: string): void {
    this.shown.set(text);
    this.typed.emit(readTyped(text));
  }

  protected search(text: string | null | undefined): void {
    if (readTyped(text ?? '') !== this.lastSearch()) this.begin(text ?? '');
  }

  /** Enter repeats the search even if the text is the same, and closes the keyboard. */
  protected repeat(event: Event): void {
    if (isComposing(event)) return event.stopPropagation();
    const field = event.target as HTMLInputElement;
    this.begin(field.value);
    field.blur();
  }

  private begin(text: string): void {
    this.lastSearch.set(readTyped(text));
    this.searched.emit(this.lastSearch());
  }
}
