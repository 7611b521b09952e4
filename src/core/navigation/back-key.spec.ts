/*
 * Checks that a press of the back key still reaches the exit question when both the template and
 * the guard of a page throw.
 */
import { ApplicationRef, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Toasts } from '../ui/toasts';
import { BackKey } from './back-key';

@Component({ template: '{{ text() }}' })
class Page {
  readonly record = signal<{ name: string } | undefined>({ name: '济宁志强' });
  readonly text = () => this.record()!.name;

  constructor() {
    TestBed.inject(BackKey).guard(
      () => !this.text(),
      () => undefined,
    );
  }
}

test('a page that fails to draw doesn’t stop the back key', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const fixture = TestBed.createComponent(Page);
  // Attaching the view lets the `tick` in `goBack` draw this page and meet its failure.
  TestBed.inject(ApplicationRef).attachView(fixture.componentRef.hostView);
  fixture.componentInstance.record.set(undefined);
  const show = vi.spyOn(TestBed.inject(Toasts), 'show');
  await TestBed.inject(BackKey).press();
  expect(show).toHaveBeenCalledWith('再按一次退出应用', expect.anything());
});
