import { ElementRef, inject, Injectable, isDevMode, reflectComponentType, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Toasts } from '../ui/toasts';
import { closeOverlay, closeOverlays, move } from './overlays';
import type { PageParameters, PageReference, ParametersOf, ResultOf } from './page-inputs';
import { pageRegistry, type PageEntry, type PageName } from './page-registry';
import { noteNewSight } from './second-taps';

export interface Leave<Result = unknown> {
  /** The result for the page that has opened the modal. */
  value?: Result;
  /** The page that opens if there is no page to go back to. */
  fallback?: PageName;
  /** The parameters of the fallback page. */
  parameters?: PageParameters;
}

export interface OpenModal<Result> {
  /** Resolves however the modal is closed. No value means that the user changed nothing. */
  readonly closed: Promise<Result | undefined>;
  close(value?: Result): Promise<void>;
}

/**
 * Opens pages on a stack. Each stack has an opener of its own, which the pages on it inject. Services, and components
 * outside of all stacks, inject the root stack's.
 */
@Injectable({ providedIn: 'root' })
export class PageOpener {
  private readonly outer = inject(PageOpener, { optional: true, skipSelf: true });
  private readonly modals = inject(ModalController);
  private readonly toasts = inject(Toasts);
  private readonly opening = new Set<PageReference>();
  private readonly leaving = new Set<Element>();

  private stack!: HTMLIonNavElement;
  private surroundingModal?: HTMLIonModalElement | null;

  private get root(): PageOpener {
    return this.outer?.root ?? this;
  }

  attach(stack: HTMLIonNavElement, surroundingModal?: HTMLIonModalElement | null): void {
    this.stack = stack;
    this.surroundingModal = surroundingModal;
  }

  /** Opens a page on the stack of the page that asks. */
  async push<Page extends PageReference>(page: Page, parameters?: ParametersOf<Page>): Promise<void> {
    await this.once(page, async (component) => {
      await this.stack.push(component, inputsOf(component, parameters));
    });
  }

  /** Opens a page above everything, the tabs too. */
  pushOnRoot<Page extends PageReference>(page: Page, parameters?: ParametersOf<Page>): Promise<void> {
    return this.root.push(page, parameters);
  }

  /** Closes everything and shows only this page. */
  async setRoot<Page extends PageReference>(page: Page, parameters?: ParametersOf<Page>): Promise<void> {
    await closeOverlays();
    await this.root.setFirst(page, parameters);
  }

  /** Replaces all pages of this stack with one page. */
  async setFirst<Page extends PageReference>(page: Page, parameters?: ParametersOf<Page>): Promise<void> {
    await this.once(page, async (component) => {
      await this.stack.setRoot(component, inputsOf(component, parameters));
    });
  }

  modal<Page extends PageReference>(
    page: Page,
    parameters?: ParametersOf<Page>,
    look: { cssClass?: string; animated?: boolean } = {},
  ): OpenModal<ResultOf<Page>> {
    const opened = this.once(page, async (component) => {
      const { ModalStack } = await import('./modal-stack');
      const modal = await this.modals.create({
        component: ModalStack,
        componentProps: { first: component, parameters: inputsOf(component, parameters) },
        ...look,
      });
      // Listens before the modal is open, since it may be closed while it is still opening.
      const dismissed = modal.onWillDismiss<ResultOf<Page>>();
      await modal.present();
      return { modal, dismissed };
    });
    return {
      closed: opened.then(async (open) => (await open?.dismissed)?.data),
      close: async (value) => {
        const open = await opened;
        if (open) await closeOverlay(open.modal, value);
      },
    };
  }

  /**
   * Closes a page: goes back to the one before it, or closes its modal with a value. If it was opened alone and there
   * is neither, the fallback page takes its place. Pages that lie over it by now stay open. Closing a page twice does
   * nothing.
   */
  async leave(page: Element | null, { value, fallback = 'TabsPage', parameters }: Leave = {}): Promise<void> {
    if (!page || this.leaving.has(page)) return;
    this.leaving.add(page);
    await move(async () => {
      // Removes nothing, but waits for changes of the stack that are under way: the page may be closing already.
      await this.stack.removeIndex(0, 0);
      const place = await this.placeOf((element) => element === page);
      if (place === undefined) return;
      if (!place && this.surroundingModal) await closeOverlay(this.surroundingModal, value);
      else if (place || (await this.stack.getLength()) > 1) await this.stack.removeIndex(place);
      else await this.setRoot(fallback, parameters);
    }).finally(() => this.leaving.delete(page));
  }

  /** The place of the uppermost page on the stack for which `isMeant` is true. */
  private async placeOf(isMeant: (page: Element) => boolean): Promise<number | undefined> {
    for (let place = (await this.stack.getLength()) - 1; place >= 0; place--) {
      const page = (await this.stack.getByIndex(place))?.element;
      if (page && isMeant(page)) return place;
    }
    return undefined;
  }

  /**
   * Goes back to a page of this stack and closes all that was opened from there. Gives false if the stack lacks the
   * page.
   */
  async returnTo(page: PageName): Promise<boolean> {
    const place = await this.placeOf((element) => element.matches(tagOf(page)));
    if (place !== undefined) await this.stack.popTo(place);
    return place !== undefined;
  }

  /** Whether there is no page to go back to. */
  async isAlone(): Promise<boolean> {
    return !this.surroundingModal && (await this.stack.getLength()) === 1;
  }

  /** Loads the code of pages that will probably be opened next. */
  async prepare(...pages: PageReference[]): Promise<void> {
    await Promise.all(pages.map((page) => this.load(page)));
  }

  /** Whether a page with this name can be seen, on whatever stack. */
  isShown(page: PageName): boolean {
    return !!document.querySelector(`${tagOf(page)}:not(.ion-page-hidden)`);
  }

  /** A second tap while a page opens must not open it twice. */
  private async once<Result>(
    page: PageReference,
    open: (component: Type<unknown>) => Promise<Result>,
  ): Promise<Result | undefined> {
    if (this.opening.has(page)) return undefined;
    this.opening.add(page);
    try {
      return await move(async () => {
        const component = await this.load(page);
        return component && (await open(component));
      });
    } finally {
      this.opening.delete(page);
      noteNewSight();
    }
  }

  private async load(name: PageReference): Promise<Type<unknown> | undefined> {
    if (typeof name === 'function') return name;
    const entry: PageEntry | undefined = pageRegistry[name];
    // A tile may name a page that doesn't exist.
    if (!entry) {
      this.toasts.show('暂未开放', 2000);
      return undefined;
    }
    const module = (await entry.load()) as Partial<Record<PageName, Type<unknown>>>;
    return module[name];
  }
}

function tagOf(page: PageName): string {
  return `page-${pageRegistry[page].segment}`;
}

/**
 * Leaves out parameters that aren't inputs, for which the framework reports an error, and undefined ones, which would
 * overwrite an input's default.
 */
function inputsOf(component: Type<unknown>, parameters: PageParameters = {}): PageParameters {
  const declared = reflectComponentType(component)?.inputs.map((input) => input.templateName) ?? [];
  const given = Object.entries(parameters).filter(([, value]) => value !== undefined);
  const unknown = given.map(([name]) => name).filter((name) => !declared.includes(name));
  if (unknown.length && isDevMode()) console.error(`${component.name} has no input ${unknown.join(', ')}`);
  return Object.fromEntries(given.filter(([name]) => declared.includes(name)));
}

/**
 * Gives the function that closes this page, and never another one. To be called in a field of a page or of a component
 * on it. `Result` is the type of what a picker gives back to its openers.
 */
export function injectLeave<Result = never>(): (leave?: Leave<Result>) => Promise<void> {
  const pages = inject(PageOpener);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return (leave) => pages.leave(element.closest('.ion-page'), leave);
}
