import {
  Component,
  computed,
  effect,
  ElementRef,
  forwardRef,
  inject,
  input,
  untracked,
  viewChild,
  type AfterViewInit,
} from '@angular/core';
import type { InfiniteScrollCustomEvent } from '@ionic/angular';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import type { AnyList } from '@app/core/lists/asked-list';
import { AnswerView } from './answer-view';
import { ListAnswer } from './long-list';

/**
 * The scrolling part of a page with a list: it is pulled down to reload, its end brings the next page, and it says when
 * the rows are on their way, have failed or are none. The rows are its content.
 */
@Component({
  selector: 'list-content',
  imports: [
    AnswerView,
    IonContent,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonRefresher,
    IonRefresherContent,
  ],
  templateUrl: './list-content.html',
  providers: [{ provide: ListAnswer, useExisting: forwardRef(() => ListContent) }],
  styles: `
    :host {
      display: contents;
    }

    /* So that a filter bar among the rows lies above what covers them while they load. */
    ion-content::part(scroll) {
      z-index: auto;
    }
  `,
})
export class ListContent implements AfterViewInit, ListAnswer {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Without one, the rows come whole and stay as they are. */
  readonly loader = input<AnyList>();
  readonly isPaged = input(true);
  readonly emptyText = input('暂无符合条件的数据');
  /** How far the rows have come, where that takes long. */
  readonly progress = input<string>();

  readonly answer = computed(() => this.loader()?.answer());

  private readonly content = viewChild.required<IonContent, ElementRef<HTMLIonContentElement>>(IonContent, {
    read: ElementRef,
  });
  private readonly refresher = viewChild<IonRefresher, ElementRef<HTMLIonRefresherElement>>(IonRefresher, {
    read: ElementRef,
  });
  private readonly scroll = viewChild<IonInfiniteScroll, ElementRef<HTMLIonInfiniteScrollElement>>(
    IonInfiniteScroll,
    { read: ElementRef },
  );

  constructor() {
    // Another list, or another question, is read from its beginning, and doesn't wait for the answer to the old one.
    effect(() => {
      const loader = this.loader();
      loader?.asked();
      void this.content().nativeElement.scrollToTop?.(0);
      void this.refresher()?.nativeElement.complete?.();
      void this.scroll()?.nativeElement.complete?.();
      untracked(() => loader?.retry());
    });
    // Where the rows leave the end in sight, nobody can scroll to it. Observed anew, it is told as it is now.
    effect((onCleanup) => {
      const [loader, end] = [this.loader(), this.scroll()?.nativeElement];
      if (!end || !loader?.hasMore()) return;
      loader.list();
      const observer = new IntersectionObserver(([{ isIntersecting }]) => {
        if (isIntersecting) void loader.next();
      });
      observer.observe(end);
      onCleanup(() => observer.disconnect());
    });
  }

  async ngAfterViewInit(): Promise<void> {
    this.element.closest('.ion-page')?.addEventListener('ionViewWillEnter', () => this.loader()?.retry());
    // There may be nothing in it that the keyboard reaches, such as in a table.
    if (!this.isPaged()) (await this.content().nativeElement.getScrollElement()).tabIndex = 0;
  }

  /** Also rows that grow fewer move the end into sight; only who has scrolled to it wants more. */
  protected async onScroll(loader: AnyList, event: InfiniteScrollCustomEvent): Promise<void> {
    const { scrollTop } = await this.content().nativeElement.getScrollElement();
    await (scrollTop ? loader.onScroll(event) : event.target.complete());
  }
}
