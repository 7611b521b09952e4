import { Component, input, output } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';

/** A search that begins when the text is committed or cleared, not at each keystroke. */
@Component({
  selector: 'search-field',
  imports: [IonSearchbar],
  template: `
    <ion-searchbar
      [placeholder]="placeholder()"
      (ionChange)="search($event.detail.value)"
      (ionClear)="search('')"
    />
  `,
  styles: ':host { display: block; }',
})
export class SearchField {
  readonly placeholder = input('搜索');
  readonly searched = output<string>();
  private lastSearch = '';

  protected search(text: string | null | undefined): void {
    if ((text ?? '') === this.lastSearch) return;
    this.lastSearch = text ?? '';
    this.searched.emit(this.lastSearch);
  }
}
