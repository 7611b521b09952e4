import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** Ionic names a search and its parts in English, for those to whom the screen is read. */
@Directive({ selector: 'ion-searchbar' })
export class SearchNames {
  constructor() {
    const bar = inject<ElementRef<HTMLIonSearchbarElement>>(ElementRef).nativeElement;
    afterNextRender(async () => {
      (await bar.getInputElement()).ariaLabel = bar.placeholder ?? '';
      bar.querySelector('.searchbar-clear-button')!.ariaLabel = '清除';
    });
  }
}
