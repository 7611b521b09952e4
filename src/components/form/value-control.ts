import { computed, Directive, inject, input, model, signal } from '@angular/core';
import { NgControl, type ControlValueAccessor } from '@angular/forms';

/**
 * The base of this application's form controls. They can be used with `[(value)]`, as in
 * `<item-selector [(value)]="levels" />`, or with `ngModel`.
 */
@Directive()
export abstract class ValueControl<Value> implements ControlValueAccessor {
  readonly value = model<Value | null>();
  readonly disabled = input(false);
  /** Shows the value as plain text, not greyed out and without a placeholder. */
  readonly isReadonly = input(false);

  private readonly isDisabledByForm = signal(false);
  protected readonly isDisabled = computed(() => this.disabled() || this.isDisabledByForm());
  private report: (value: Value | null) => void = () => undefined;
  private reportTouch: () => void = () => undefined;

  constructor() {
    const control = inject(NgControl, { self: true, optional: true });
    if (control) control.valueAccessor = this;
  }

  /** Passes the user's choice on. When this returns, the form has the new value. */
  protected change(value: Value | null): void {
    this.value.set(value);
    this.report(value);
    this.reportTouch();
  }

  writeValue(value: Value | null | undefined): void {
    this.value.set(value);
  }

  registerOnChange(report: (value: Value | null) => void): void {
    this.report = report;
  }

  registerOnTouched(report: () => void): void {
    this.reportTouch = report;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabledByForm.set(isDisabled);
  }
}
