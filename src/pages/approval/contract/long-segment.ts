import { Component, input, linkedSignal, output, viewChildren, type ElementRef } from '@angular/core';

export interface SegmentTab {
  title: string;
  value: string;
}

const countPerPage = 3;

/**
 * Tabs in pages of three, with a part of the next page's first tab at the edge. A tap on it scrolls to that page, as a
 * swipe does. `<long-segment [options]="tabs" [(selected)]="tab" />`
 */
@Component({
  selector: 'long-segment',
  template: `
    @for (tab of options(); track tab.value) {
      <button
        #button
        type="button"
        role="tab"
        [class.first]="!($index % countPerPage)"
        [attr.aria-selected]="tab.value === current()"
        (click)="onTabClick(tab, $index)"
      >
        {{ tab.title }}
      </button>
    }
  `,
  styleUrl: './long-segment.scss',
  host: { role: 'tablist' },
})
export class LongSegmentComponent {
  readonly options = input<readonly SegmentTab[]>([]);
  readonly selected = input<string>();
  /** Tells of every tap, also on the current tab. */
  readonly selectedChange = output<string>();

  protected readonly countPerPage = countPerPage;
  protected readonly current = linkedSignal(() => this.selected());
  private readonly buttons = viewChildren<ElementRef<HTMLElement>>('button');

  protected onTabClick({ value }: SegmentTab, place: number): void {
    this.current.set(value);
    this.selectedChange.emit(value);
    const first = this.buttons()[place - (place % countPerPage)].nativeElement;
    first.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'start' });
  }
}
