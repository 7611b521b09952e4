import { Directive, inject, signal } from '@angular/core';
import { NgControl, type ControlValueAccessor } from '@angular/forms';

/** What a control of our own needs to stand in a form: `<item-selector [(ngModel)]="levels" />`. */
@Directive()
export abstract class ValueControl<Value> implements ControlValueAccessor {
  protected readonly value = signal<Value | null | undefined>(undefined);
  protected readonly isDisabledByForm = signal(false);
  private report: (value: Value) => void = () => undefined;
  private reportTouch: () => void = () => undefined;

  constructor() {
    const control = inject(NgControl, { self: true, optional: true });
    if (control) control.valueAccessor = this;
  }

  /** The user has chosen: the form knows the value when this returns. */
  protected change(value: Value): void {
    this.value.set(value);
    this.report(value);
    this.reportTouch();
  }

  writeValue(value: Value | null | undefined): void {
    this.value.set(value);
  }

  registerOnChange(report: (value: Value) => void): void {
    this.report = report;
  }

  registerOnTouched(report: () => void): void {
    this.reportTouch = report;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabledByForm.set(isDisabled);
  }
}
