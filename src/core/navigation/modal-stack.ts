import { Component, input, type Type } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import type { PageParameters } from './page-inputs';
import { PageStack } from './page-stack';

/** The content of every modal: a stack, so that its page can open further pages. */
@Component({
  selector: 'app-modal-stack',
  imports: [IonNav, PageStack],
  template: '<ion-nav appPageStack [root]="first()" [rootParams]="parameters()" />',
})
export class ModalStack {
  readonly first = input.required<Type<unknown>>();
  readonly parameters = input<PageParameters>({});
}
