import { Component, input, type Type } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';
import type { PageParameters } from './page-inputs';
import { PageStack } from './page-stack';

/** What every modal holds: a stack, so that its page may lead on to further pages. */
@Component({
  selector: 'app-modal-stack',
  imports: [IonNav, PageStack],
  template: '<ion-nav appPageStack [root]="first()" [rootParams]="parameters()" />',
})
export class ModalStack {
  readonly first = input.required<Type<unknown>>();
  readonly parameters = input<PageParameters>({});
}
