import { afterNextRender, Directive, ElementRef, inject } from '@angular/core';

/** Names a search field and its parts for screen readers, since Ionic's own names are English. */
@Directive({ selector: 'ion-searchbar, ion-input[clearInput]' })
export class SearchNames {
  constructor() {
    const bar = inject<ElementRef<HTMLIonSearchbarElement | HTMLIonInputElement>>(ElementRef).nativeElement;
    afterNextRender(async () => {
      (await bar.getInputElement()).ariaLabel = bar.placeholder ?? '';
      bar.querySelector('.searchbar-clear-button, .input-clear-icon')!.ariaLabel = '清除';
    });
  }
}
