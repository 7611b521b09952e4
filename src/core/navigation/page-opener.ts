import { ElementRef, inject, Injectable, reflectComponentType, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Toasts } from '../ui/toasts';
import { closeOverlays } from './overlays';
import { pageRegistry, type PageEntry, type PageName } from './page-registry';

/** A page by its name, or a component by its class. */
export type PageReference = PageName | Type<unknown>;

/** What a page is opened with; it may hold functions. Only what the page declares as an input arrives. */
export type PageParameters = Record<string, unknown>;

export interface Leave {
  /** What the opener of a modal is given. */
  value?: unknown;
  fallback?: PageName;
  parameters?: PageParameters;
}

export interface OpenModal<Result> {
  /** Settles at every way of closing. No value means that the user changed nothing. */
  readonly closed: Promise<Result | undefined>;
  close(value?: Result): Promise<void>;
}

/**
 * Opens pages on stacks. Each stack has an opener of its own, which the pages on it are given; whoever lives outside of
 * all stacks is given the root stack's.
 */
@Injectable({ providedIn: 'root' })
export class PageOpener {
  private readonly outer = inject(PageOpener, { optional: true, skipSelf: true });
  private readonly modals = inject(ModalController);
  private readonly toasts = inject(Toasts);
  private readonly opening = new Set<PageReference>();

  private stack!: HTMLIonNavElement;
  private surroundingModal?: HTMLIonModalElement | null;
  private isLeaving = false;

  private get root(): PageOpener {
    return this.outer?.root ?? this;
  }

  attach(stack: HTMLIonNavElement, surroundingModal?: HTMLIonModalElement | null): void {
    this.stack = stack;
    this.surroundingModal = surroundingModal;
  }

  /** Opens a page on the stack of the page that asks. */
  async push(page: PageReference, parameters?: PageParameters): Promise<void> {
    await this.once(page, async (component) => {
      await this.stack.push(component, inputsOf(component, parameters));
    });
  }

  /** Opens a page above everything, the tabs too. */
  pushOnRoot(page: PageReference, parameters?: PageParameters): Promise<void> {
    return this.root.push(page, parameters);
  }

  /** Makes a page the only one of the application. */
  async setRoot(page: PageReference, parameters?: PageParameters): Promise<void> {
    await closeOverlays();
    await this.root.setFirst(page, parameters);
  }

  /** Makes a page the first one of this stack. */
  async setFirst(page: PageReference, parameters?: PageParameters): Promise<void> {
    await this.once(page, async (component) => {
      await this.stack.setRoot(component, inputsOf(component, parameters));
    });
  }

  modal<Result>(
    page: PageReference,
    parameters?: PageParameters,
    look: { cssClass?: string; animated?: boolean } = {},
  ): OpenModal<Result> {
    const opened = this.once(page, async (component) => {
      const { ModalStack } = await import('./modal-stack');
      const modal = await this.modals.create({
        component: ModalStack,
        componentProps: { first: component, parameters: inputsOf(component, parameters) },
        ...look,
      });
      await modal.present();
      return modal;
    });
    return {
      closed: opened.then(async (modal) => (await modal?.onWillDismiss<Result>())?.data),
      close: async (value) => {
        await (await opened)?.dismiss(value);
      },
    };
  }

  /**
   * Leaves a page: back to the one before it, or out of the modal with a value. A page that was opened alone has neither;
   * its own fallback takes its place. A page that is no longer on top, or already on its way, is not left again.
   */
  async leave(page: Element | null, { value, fallback = 'TabsPage', parameters }: Leave = {}): Promise<void> {
    const active = await this.stack.getActive();
    if (this.isLeaving || active?.element !== page) return;
    this.isLeaving = true;
    try {
      if (await this.stack.canGoBack()) await this.stack.pop();
      else if (this.surroundingModal) await this.surroundingModal.dismiss(value);
      else await this.setRoot(fallback, parameters);
    } finally {
      this.isLeaving = false;
    }
  }

  /** Takes several pages from the top of the stack at once, or from beneath the page on top, which then stays. */
  async remove(count: number, { beneathTop = false } = {}): Promise<void> {
    const length = await this.stack.getLength();
    await this.stack.removeIndex(length - count - (beneathTop ? 1 : 0), count);
  }

  /** Brings the code of pages that will probably be opened next. */
  prepare(...pages: PageName[]): void {
    for (const page of pages) void this.load(page);
  }

  /** Whether a page with this name can be seen, on whatever stack. */
  isShown(page: PageName): boolean {
    return !!document.querySelector(`page-${pageRegistry[page].segment}:not(.ion-page-hidden)`);
  }

  /** Whether a page with this name has been built. */
  isAvailable(name: PageName): boolean {
    const entry: PageEntry = pageRegistry[name];
    return !!entry.load;
  }

  /** A second tap while a page opens must not open it twice. */
  private async once<Result>(
    page: PageReference,
    open: (component: Type<unknown>) => Promise<Result>,
  ): Promise<Result | undefined> {
    if (this.opening.has(page)) return undefined;
    this.opening.add(page);
    try {
      const component = typeof page === 'string' ? await this.load(page) : page;
      return component && (await open(component));
    } finally {
      this.opening.delete(page);
    }
  }

  private async load(name: PageName): Promise<Type<unknown> | undefined> {
    const entry: PageEntry | undefined = pageRegistry[name];
    if (!entry?.load) {
      void this.toasts.show('暂未开放', 2000);
      return undefined;
    }
    return (await entry.load())[name] as Type<unknown>;
  }
}

function inputsOf(component: Type<unknown>, parameters: PageParameters = {}): PageParameters {
  const declared = reflectComponentType(component)?.inputs.map((input) => input.templateName) ?? [];
  return Object.fromEntries(
    Object.entries(parameters).filter(([name, value]) => value !== undefined && declared.includes(name)),
  );
}

/** For a field of a page, or of a part of one: the function that leaves this page, and never another. */
export function injectLeave(): (leave?: Leave) => Promise<void> {
  const pages = inject(PageOpener);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return (leave) => pages.leave(element.closest('.ion-page'), leave);
}
