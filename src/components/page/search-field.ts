import { Component, input, linkedSignal, output } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { isComposing } from '@app/core/ui/composition';
import { readTyped } from '@app/domain/text/typed-text';
import { SearchNames } from './search-names';

/** A search that begins when the text is committed or cleared, and with `typed` at each keystroke. */
@Component({
  selector: 'search-field',
  imports: [IonSearchbar, SearchNames],
  template: `
    <ion-searchbar
      enterkeyhint="search"
      [placeholder]="total() === undefined ? placeholder() : '共' + total() + unit()"
      [value]="text()"
      (ionInput)="typed.emit($event.detail.value ?? '')"
      (keydown.enter)="repeat($event)"
      (ionChange)="search($event.detail.value)"
      (ionClear)="search('')"
    />
  `,
  styles: ':host { display: block; }',
})
export class SearchField {
  readonly placeholder = input('搜索');
  /** Of the list that is searched: once it is known, it stands in place of the placeholder. */
  readonly total = input<number>();
  readonly unit = input('');
  /** What stands in it, where the page knows. */
  readonly text = input('');
  readonly typed = output<string>();
  readonly searched = output<string>();
  private readonly lastSearch = linkedSignal(() => this.text());

  protected search(text: string | null | undefined): void {
    if (readTyped(text ?? '') !== this.lastSearch()) this.begin(text ?? '');
  }

  /** Enter searches again for the same, and gives the screen back to the rows. */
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
