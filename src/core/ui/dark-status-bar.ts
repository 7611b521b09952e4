import { DestroyRef, inject } from '@angular/core';
import { Screen } from '@app/phone/screen';

/** For components that cover the screen in white: while they are open, the phone writes its clock in black. */
export function useDarkStatusBar(): void {
  const screen = inject(Screen);
  void screen.setStatusBarText('dark');
  inject(DestroyRef).onDestroy(() => void screen.setStatusBarText('light'));
}
