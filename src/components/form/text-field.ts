import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { isComposing } from '@app/core/ui/composition';
import { Toasts } from '@app/core/ui/toasts';
import { notANumber } from '@app/core/ui/wrong-number';
import { readNumber, tidyAmount } from '@app/domain/number/amounts';
import { unifyLineBreaks } from '@app/domain/text/line-breaks';
import { readTyped } from '@app/domain/text/typed-text';
import { ValueControl } from './value-control';

/**
 * A form's field for typed text. The value is the text as it was typed; for amounts, only the number. A disabled field
 * is only made read-only, so that the phone's keyboard stays open.
 */
@Component({
  selector: 'text-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isReadonly()) {
      <span>{{ kind() === 'number' ? readNumber(text()) : text() }}</span>
    } @else if (kind() === 'area') {
      <div class="grown" [attr.data-text]="text() || placeholder()">
        <textarea
          [rows]="rows()"
          [attr.maxlength]="maxLength()"
          [placeholder]="placeholder()"
          [readOnly]="isDisabled()"
          [value]="text()"
          (input)="change($any($event.target).value)"
          (focus)="entered.emit()"
          (blur)="left.emit()"
        ></textarea>
      </div>
    } @else if (isWrapped()) {
      <div class="grown line" [attr.data-text]="text() || placeholder()">
        <textarea
          rows="1"
          [attr.aria-label]="label()"
          [attr.enterkeyhint]="returnKey()"
          autocapitalize="off"
          [attr.maxlength]="maxLength()"
          [placeholder]="placeholder()"
          [readOnly]="isDisabled()"
          [value]="text()"
          (keydown.enter)="end($event)"
          (input)="enter($event)"
          (focus)="entered.emit()"
          (blur)="leave()"
        ></textarea>
      </div>
    } @else {
      <input
        [type]="type()"
        [attr.aria-label]="label()"
        [attr.aria-invalid]="wrongNumber() ? true : null"
        [attr.enterkeyhint]="returnKey()"
        [attr.inputmode]="kind() === 'number' ? 'decimal' : null"
        autocapitalize="off"
        [attr.autocomplete]="autocomplete()"
        [attr.maxlength]="maxLength()"
        [placeholder]="placeholder()"
        [readOnly]="isDisabled()"
        [value]="text()"
        (keydown.enter)="end($event)"
        (input)="enter($event)"
        (focus)="entered.emit()"
        (blur)="leave()"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    input,
    textarea {
      display: block;
      width: 100%;
      min-height: 44px;
      margin: 0;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: inherit;
      outline: 0;
      resize: none;
    }

    [aria-invalid] {
      color: var(--status-bad);
    }

    /* A text area grows with its text: an invisible copy of the text beneath it sets the height. */
    .grown {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
    }

    .grown::after {
      box-sizing: border-box;
      max-height: 12em;
      overflow: hidden;
      content: attr(data-text) ' ';
      visibility: hidden;
      white-space: pre-wrap;
    }

    /* iPhones add an inner margin of 3px to text areas, so the copy needs it, too. */
    @supports (-webkit-touch-callout: none) {
      .grown::after {
        padding-inline: 3px;
      }
    }

    textarea,
    .grown::after {
      grid-area: 1 / 1;
    }

    .line textarea,
    .line::after {
      padding-block: calc((44px - 1.4em) / 2);
    }

    ::placeholder {
      padding: 0;
      color: var(--ion-color-medium);
      opacity: 1;
    }
  `,
})
export class TextField extends ValueControl<string> {
  readonly kind = input<'text' | 'number' | 'phone' | 'email' | 'area'>('text');
  /** The field's own name for screen readers, if its row has several fields. */
  readonly label = input<string>();
  readonly placeholder = input('点击录入');
  /** The least number of lines for the kind "area". */
  readonly rows = input(3);
  readonly maxLength = input<number>();
  /** Cleans a changed text when the user leaves the field. Amounts have already been reduced to a number by then. */
  readonly tidy = input<(text: string) => string>();
  readonly autocomplete = input('off');
  readonly isSecret = input(false);
  /** What the keyboard's return key does: leave the field, go to the next one, or submit the form. */
  readonly returnKey = input<'done' | 'next' | 'go'>('done');
  readonly entered = output();
  readonly left = output();

  private readonly toasts = inject(Toasts);
  protected readonly readNumber = readNumber;
  private isChanged = false;
  private valueBefore?: string | null;

  /** Determines which keyboard the phone shows. */
  protected readonly type = computed(() =>
    this.isSecret() ? 'password' : ({ phone: 'tel', email: 'email' }[this.kind() as string] ?? 'text'),
  );
  protected readonly isWrapped = computed(
    () => this.kind() === 'text' && !this.isSecret() && this.autocomplete() === 'off',
  );
  private readonly valueText = computed(() => unifyLineBreaks(String(this.value() ?? '')));
  /** Typed text that isn't a number. It stays on the screen, but the value remains what it was before. */
  protected readonly wrongNumber = linkedSignal({ source: this.valueText, computation: () => '' });
  protected readonly text = computed(() => this.wrongNumber() || this.valueText());

  protected enter(event: Event): void {
    const field = event.target as HTMLInputElement | HTMLTextAreaElement;
    if (!this.isChanged) this.valueBefore = this.value();
    this.isChanged = true;
    const typed = isComposing(event) ? field.value : this.read(field.value);
    const isWrong = this.kind() === 'number' && !!typed && !tidyAmount(typed);
    this.change(isWrong ? (this.valueBefore ?? null) : typed);
    this.wrongNumber.set(isWrong ? typed : '');
    if (field.value !== typed) this.rewrite(field, typed);
  }

  /** Keeps the caret in its place, since the user may be correcting a digit in the middle. */
  private rewrite(field: HTMLInputElement | HTMLTextAreaElement, text: string): void {
    const caret = this.read(field.value.slice(0, field.selectionStart ?? undefined)).length;
    field.value = text;
    field.setSelectionRange(caret, caret);
  }

  private read(text: string): string {
    const kind = this.kind();
    if (kind === 'number' || kind === 'phone') return readTyped(text, kind);
    return this.isWrapped() ? text.replace(/\s*\n\s*/g, ' ') : text;
  }

  protected leave(): void {
    if (this.wrongNumber()) this.toasts.refuse(notANumber(this.wrongNumber()));
    else if (this.isChanged) {
      const text = this.kind() === 'number' ? tidyAmount(this.value()) : this.read(this.text());
      this.change(this.tidy()?.(text) ?? text);
    }
    this.isChanged = false;
    this.left.emit();
  }

  protected end(event: Event): void {
    if (isComposing(event) || this.returnKey() === 'go') return;
    event.preventDefault();
    const field = event.target as HTMLInputElement;
    const fields = [...(field.form?.elements ?? [])] as HTMLElement[];
    if (this.returnKey() === 'next') fields[fields.indexOf(field) + 1]?.focus();
    else field.blur();
  }
}
