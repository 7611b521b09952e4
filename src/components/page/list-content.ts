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
 * The scrolling part of a page with a list. Pulling it down reloads the list, and scrolling to the end loads the next
 * page. It shows when the rows are loading, have failed or are missing. The rows are its content.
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

    /* Lets a filter bar among the rows lie above the cover that hides the rows while they load. */
    ion-content::part(scroll) {
      z-index: auto;
    }
  `,
})
export class ListContent implements AfterViewInit, ListAnswer {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Without a loader, the content is shown as it is. */
  readonly loader = input<AnyList>();
  readonly isPaged = input(true);
  readonly emptyText = input('暂无符合条件的数据');
  /** How much has been loaded, for lists that take long. */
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
    // Another list, or another search, starts at the top. It doesn't wait for the answer to the old one.
    effect(() => {
      const loader = this.loader();
      loader?.asked();
      void this.content().nativeElement.scrollToTop?.(0);
      void this.refresher()?.nativeElement.complete?.();
      void this.scroll()?.nativeElement.complete?.();
      untracked(() => loader?.retry());
    });
    // If the rows don't fill the screen, nobody can scroll to load more, so the next page is loaded at once. A new
    // observer reports at once whether the end is visible.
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
    // The content may have nothing to focus, as in a table. Keyboard users can scroll it only if it takes the focus
    // itself.
    if (!this.isPaged()) (await this.content().nativeElement.getScrollElement()).tabIndex = 0;
  }

  /** The end also comes into sight when the list grows shorter. More rows are only loaded if the user has scrolled. */
  protected async onScroll(loader: AnyList, event: InfiniteScrollCustomEvent): Promise<void> {
    const { scrollTop } = await this.content().nativeElement.getScrollElement();
    await (scrollTop ? loader.onScroll(event) : event.target.complete());
  }
}
