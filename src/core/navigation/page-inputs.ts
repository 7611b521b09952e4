import type { InputSignalWithTransform, Type } from '@angular/core';
import type { PageName, pageRegistry } from './page-registry';

/** A page by its name, or a component by its class. */
export type PageReference = PageName | Type<unknown>;

/** What a page is opened with; it may hold functions. */
export type PageParameters = Record<string, unknown>;

/** What an input gives and what it takes; for what is no input, never. */
type TypesOf<Member> =
  Member extends InputSignalWithTransform<infer Given, infer Taken> ? [Given, Taken] : never;

/** The inputs of a component. None has to be given: the compiler can't tell which are required. */
type InputsOf<Page> = {
  [Name in keyof Page as [TypesOf<Page[Name]>] extends [never] ? never : Name]?: TypesOf<Page[Name]>[1];
};

/** What the module of a named page exports under that name; nothing for a page that is not there yet. */
type BuiltPage<Name extends PageName> = (typeof pageRegistry)[Name] extends {
  load: () => Promise<infer Module>;
}
  ? Name extends keyof Module
    ? Module[Name]
    : never
  : never;

type InstanceOf<Page extends PageReference> = Page extends PageName
  ? BuiltPage<Page> extends Type<infer Instance>
    ? Instance
    : unknown
  : Page extends Type<infer Instance>
    ? Instance
    : never;

/** Exactly the inputs of the page; a page that is not there yet takes anything. */
export type ParametersOf<Page extends PageReference> = Page extends PageName
  ? [BuiltPage<Page>] extends [never]
    ? PageParameters
    : InputsOf<InstanceOf<Page>>
  : InputsOf<InstanceOf<Page>>;

/** What a page hands back when it closes: the type of its `leave`. */
export type ResultOf<Page extends PageReference> =
  InstanceOf<Page> extends { leave: (leave?: { value?: infer Result }) => Promise<void> } ? Result : unknown;
