import { Component, computed, input, model } from '@angular/core';

export type TabKey = string | number | null | undefined;

export interface Tab {
  key: TabKey;
  title: string;
}

/** A strip of text tabs: `<tab-bar [tabs]="tabs" [(currentKey)]="tab" />`. */
@Component({
  selector: 'tab-bar',
  template: `
    @for (tab of tabs(); track tab.key) {
      <button type="button" role="tab" [attr.aria-selected]="isCurrent(tab)" (click)="selectCurrent(tab.key)">
        {{ tab.title }}
      </button>
    }
  `,
  styleUrl: './tab-bar.scss',
  host: { role: 'tablist' },
})
export class TabBarComponent {
  readonly tabs = input<readonly Tab[]>([]);
  readonly currentKey = model<TabKey>();
  readonly getCurrentKey = computed(() => this.currentKey() || this.tabs()[0]?.key);

  protected isCurrent(tab: Tab): boolean {
    return String(tab.key) === String(this.getCurrentKey());
  }

  selectCurrent(key: TabKey): void {
    this.currentKey.set(key);
  }
}
