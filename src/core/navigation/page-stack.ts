import { Directive, ElementRef, inject, input, type OnInit } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import type { PageName } from './page-registry';
import { PageOpener } from './page-opener';

/** Gives an `ion-nav` an opener of its own, which the pages on it inject. */
@Directive({ selector: 'ion-nav[appPageStack]', providers: [PageOpener] })
export class PageStack implements OnInit {
  private readonly opener = inject(PageOpener);
  /** The page that the stack begins with; empty when the stack is given its pages otherwise. */
  readonly appPageStack = input<PageName | ''>('');

  constructor() {
    const stack = inject<ElementRef<HTMLIonNavElement>>(ElementRef).nativeElement;
    this.opener.attach(stack, inject(IonModalToken, { optional: true }));
  }

  ngOnInit(): void {
    const first = this.appPageStack();
    if (first) void this.opener.setFirst(first);
  }
}
