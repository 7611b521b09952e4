import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';

export type TabKey = string | number | null | undefined;

export interface Tab {
  key: TabKey;
  title: string;
}

/** A strip of text tabs: `<tab-bar [tabs]="tabs" [(currentKey)]="tab" />`. */
@Component({
  selector: 'tab-bar',
  changeDetection: ChangeDetectionStrategy.OnPush,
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
  readonly currentKey = input<TabKey>();
  /** Emitted for every tap, also on the current tab. */
  readonly currentKeyChange = output<TabKey>();
  private readonly chosenKey = linkedSignal(() => this.currentKey());
  readonly getCurrentKey = computed(() => this.chosenKey() || this.tabs()[0]?.key);

  constructor() {
    const bar = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Scrolls to the current tab, which may be out of sight if the page has chosen it.
    afterRenderEffect(() => {
      if (!this.tabs().length || this.getCurrentKey() === undefined) return;
      const tab = bar.querySelector<HTMLElement>('[aria-selected=true]');
      if (tab && bar.scrollWidth > bar.clientWidth)
        bar.scrollLeft = tab.offsetLeft - bar.offsetLeft - (bar.clientWidth - tab.offsetWidth) / 2;
    });
  }

  protected isCurrent(tab: Tab): boolean {
    return String(tab.key) === String(this.getCurrentKey());
  }

  selectCurrent(key: TabKey): void {
    this.chosenKey.set(key);
    this.currentKeyChange.emit(key);
  }
}
