import { Component } from '@angular/core';

/** One row of a picker: `<button pick-row (click)="…"><span>name</span><span>number</span></button>`. */
@Component({
  selector: 'button[pick-row]',
  template: '<ng-content />',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 4px 16px;
      width: 100%;
      min-height: 48px;
      padding: 13px 16px;
      border-bottom: 1px solid var(--ion-border-color);
      background: none;
      color: var(--ion-text-color);
      font-size: 1rem;
      line-height: 1.4;
      text-align: start;
      overflow-wrap: anywhere;
    }

    :host([aria-current]) {
      color: var(--ion-color-primary);
      font-weight: 600;
    }

    :host(:active) {
      background: var(--ion-color-light);
    }
  `,
  host: { type: 'button' },
})
export class PickRow {}
