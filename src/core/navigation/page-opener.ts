import { ElementRef, inject, Injectable, isDevMode, reflectComponentType, type Type } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Toasts } from '../ui/toasts';
import { closeOverlay, closeOverlays, move } from './overlays';
import type { PageParameters, PageReference, ParametersOf, ResultOf } from './page-inputs';
import { pageRegistry, type PageEntry, type PageName } from './page-registry';

export interface Leave<Result = unknown> {
  /** What the opener of a modal is given. */
  value?: Result;
  /** Takes the place of a page that was opened alone. */
  fallback?: PageName;
  /** What that one is given. */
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

  /** Makes a page the only one of the application. */
  async setRoot<Page extends PageReference>(page: Page, parameters?: ParametersOf<Page>): Promise<void> {
    await closeOverlays();
    await this.root.setFirst(page, parameters);
  }

  /** Makes a page the first one of this stack. */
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
      // It may be closed while it still opens.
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
   * Leaves a page: back to the one before it, or out of the modal with a value. A page that was opened alone has neither;
   * its own fallback takes its place. Whatever lies over the page by now stays, and a page that has gone stays gone.
   */
  async leave(page: Element | null, { value, fallback = 'TabsPage', parameters }: Leave = {}): Promise<void> {
    if (!page || this.leaving.has(page)) return;
    this.leaving.add(page);
    await move(async () => {
      // An empty change, which waits for those under way: the page may be sliding out already.
      await this.stack.removeIndex(0, 0);
      const place = await this.placeOf((element) => element === page);
      if (place === undefined) return;
      if (!place && this.surroundingModal) await closeOverlay(this.surroundingModal, value);
      else if (place || (await this.stack.getLength()) > 1) await this.stack.removeIndex(place);
      else await this.setRoot(fallback, parameters);
    }).finally(() => this.leaving.delete(page));
  }

  /** The uppermost one counts. */
  private async placeOf(isMeant: (page: Element) => boolean): Promise<number | undefined> {
    for (let place = (await this.stack.getLength()) - 1; place >= 0; place--) {
      const page = (await this.stack.getByIndex(place))?.element;
      if (page && isMeant(page)) return place;
    }
    return undefined;
  }

  /** Goes back to a page of this stack, past all that was opened from there; tells whether there is one. */
  async returnTo(page: PageName): Promise<boolean> {
    const place = await this.placeOf((element) => element.matches(tagOf(page)));
    if (place !== undefined) await this.stack.popTo(place);
    return place !== undefined;
  }

  /** Whether nothing lies beneath the page on top. */
  async isAlone(): Promise<boolean> {
    return !this.surroundingModal && (await this.stack.getLength()) === 1;
  }

  /** Brings the code of pages that will probably be opened next. */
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
    }
  }

  private async load(name: PageReference): Promise<Type<unknown> | undefined> {
    if (typeof name !== 'string') return name;
    const entry: PageEntry | undefined = pageRegistry[name];
    // A tile may name no page.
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

/** The framework reports a parameter that is no input, and an explicit `undefined` would overwrite a default. */
function inputsOf(component: Type<unknown>, parameters: PageParameters = {}): PageParameters {
  const declared = reflectComponentType(component)?.inputs.map((input) => input.templateName) ?? [];
  const given = Object.entries(parameters).filter(([, value]) => value !== undefined);
  const unknown = given.map(([name]) => name).filter((name) => !declared.includes(name));
  if (unknown.length && isDevMode()) console.error(`${component.name} has no input ${unknown.join(', ')}`);
  return Object.fromEntries(given.filter(([name]) => declared.includes(name)));
}

/**
 * For a field of a page, or of a part of one: the function that leaves this page, and never another. A picker names by
 * `Result` what it hands back, and its openers are given that type.
 */
export function injectLeave<Result = never>(): (leave?: Leave<Result>) => Promise<void> {
  const pages = inject(PageOpener);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return (leave) => pages.leave(element.closest('.ion-page'), leave);
}
