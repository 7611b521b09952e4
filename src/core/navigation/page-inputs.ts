import type { InputSignalWithTransform, Type } from '@angular/core';
import type { PageName, pageRegistry } from './page-registry';

/** A page by its name, or a component by its class. */
export type PageReference = PageName | Type<unknown>;

/** What a page is opened with; it may hold functions. */
export type PageParameters = Record<string, unknown>;

/** The types that an input gives and takes, or never if the member isn't an input. */
type TypesOf<Member> =
  Member extends InputSignalWithTransform<infer Given, infer Taken> ? [Given, Taken] : never;

/** The inputs of a component. All are optional, since the compiler can't tell which are required. */
type InputsOf<Page> = {
  [Name in keyof Page as [TypesOf<Page[Name]>] extends [never] ? never : Name]?: TypesOf<Page[Name]>[1];
};

type InstanceOf<Page extends PageReference> = Page extends PageName
  ? (typeof pageRegistry)[Page] extends { load: () => Promise<Record<Page, Type<infer Instance>>> }
    ? Instance
    : never
  : Page extends Type<infer Instance>
    ? Instance
    : never;

export type ParametersOf<Page extends PageReference> = InputsOf<InstanceOf<Page>>;

/** What a page hands back when it closes: the type of its `leave`. */
export type ResultOf<Page extends PageReference> =
  InstanceOf<Page> extends { leave: (leave?: { value?: infer Result }) => Promise<void> } ? Result : unknown;
