/*
 * Taps the buttons of a rendered tab bar and checks both the keys it reports and the tab it marks.
 */
import { TestBed } from '@angular/core/testing';
import { TabBarComponent, type TabKey } from './tab-bar';

test('every tap is reported, also on the current tab', () => {
  const bar = TestBed.createComponent(TabBarComponent);
  const reported: TabKey[] = [];
  bar.componentInstance.currentKeyChange.subscribe((key) => reported.push(key));
  bar.componentRef.setInput('tabs', [
    { key: 'info', title: '基本信息' },
    { key: 'back', title: '跟进' },
  ]);
  bar.detectChanges();
  const [info, back] = (bar.nativeElement as HTMLElement).querySelectorAll('button');
  // The second tap on `back` hits the tab that is already current, and must still be reported.
  for (const tab of [info, back, back]) tab.click();
  bar.detectChanges();
  expect(reported).toEqual(['info', 'back', 'back']);
  expect(back.ariaSelected ?? back.getAttribute('aria-selected')).toBe('true');
});
