import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { plainDigits, readNumber, tidyAmount } from '@app/domain/number/amounts';
import { unifyLineBreaks } from '@app/domain/text/line-breaks';
import { ValueControl } from './value-control';

/** A form's field for what is typed. Its value is the text as it stands; of an amount only the number. Disabled, it keeps the keyboard's place. */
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
          autocapitalize="off"
          [attr.maxlength]="maxLength()"
          [placeholder]="placeholder()"
          [readOnly]="isDisabled()"
          [value]="text()"
          (keydown.enter)="$event.preventDefault()"
          (input)="enter($any($event.target))"
          (focus)="entered.emit()"
          (blur)="leave()"
        ></textarea>
      </div>
    } @else {
      <input
        [type]="type()"
        [attr.aria-label]="label()"
        [attr.inputmode]="kind() === 'number' ? 'decimal' : null"
        autocapitalize="off"
        [attr.autocomplete]="autocomplete()"
        [attr.maxlength]="maxLength()"
        [placeholder]="placeholder()"
        [readOnly]="isDisabled()"
        [value]="text()"
        (input)="enter($any($event.target))"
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
      outline: 0;
      resize: none;
    }

    /* A text area is as high as its text, which lies beneath it once more, unseen. */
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

    /* An iPhone keeps these of a text area's width to itself. */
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
  /** What it is called where the row's label names several. */
  readonly label = input<string>();
  readonly placeholder = input('点击录入');
  /** Of a long text. */
  readonly rows = input(3);
  readonly maxLength = input<number>();
  /** What becomes of a changed text once it is left; an amount is one by then. */
  readonly tidy = input<(text: string) => string>();
  readonly autocomplete = input('off');
  readonly isSecret = input(false);
  readonly entered = output();
  readonly left = output();

  protected readonly readNumber = readNumber;
  private isChanged = false;

  /** Which keyboard comes up. */
  protected readonly type = computed(() =>
    this.isSecret() ? 'password' : ({ phone: 'tel', email: 'email' }[this.kind() as string] ?? 'text'),
  );
  protected readonly isWrapped = computed(
    () => this.kind() === 'text' && !this.isSecret() && this.autocomplete() === 'off',
  );
  protected readonly text = computed(() => unifyLineBreaks(String(this.value() ?? '')));

  protected enter(field: HTMLInputElement | HTMLTextAreaElement): void {
    this.isChanged = true;
    const plain = plainDigits(field.value);
    if (this.kind() === 'number' && field.value !== plain) field.value = plain;
    this.change(this.isWrapped() ? field.value.replace(/\s*\n\s*/g, ' ') : field.value);
  }

  protected leave(): void {
    if (this.isChanged) {
      const text = this.kind() === 'number' ? tidyAmount(this.value()) : this.text();
      this.change(this.tidy()?.(text) ?? text);
    }
    this.isChanged = false;
    this.left.emit();
  }
}
