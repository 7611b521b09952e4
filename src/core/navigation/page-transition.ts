import type { AnimationBuilder } from '@ionic/angular';
import { AnimationController } from '@ionic/angular/animation-controller';

interface Change {
  direction?: 'back' | 'forward';
  enteringEl: HTMLElement;
  leavingEl: HTMLElement;
}

const animations = new AnimationController();

/**
 * Slides a page in over the one before it, and out again on the way back. Both move whole: the framework's own
 * transition moves only what lies directly in a page, and many pages have their list further in.
 */
export const slidePage: AnimationBuilder = (
  stack: HTMLElement,
  { direction, enteringEl, leavingEl }: Change,
) => {
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  const shown = { transform: 'none', opacity: 1 };
  const above = isCalm ? { transform: 'none', opacity: 0 } : { transform: 'translateX(100%)', opacity: 1 };
  const beneath = isCalm ? shown : { transform: 'translateX(-30%)', opacity: 0.8 };
  const [origin, destination] = direction === 'back' ? [beneath, above] : [above, beneath];

  const move = (element: HTMLElement, background: string) =>
    animations.create().addElement(element).beforeStyles({ background }).afterClearStyles(['background']);
  // Keeps other pages from shining through a page that hasn't drawn everything yet.
  const paper = 'var(--ion-background-color, #fff)';
  return (
    // The black of the stack darkens the lower page.
    move(stack, '#000')
      .addAnimation([
        move(enteringEl, paper).beforeRemoveClass('ion-page-invisible').keyframes([origin, shown]),
        move(leavingEl, paper).keyframes([shown, destination]),
      ])
      .duration(isCalm ? 150 : 350)
      // The framework expects this curve when it finishes a swipe that the user has let go.
      .easing('cubic-bezier(0.32, 0.72, 0, 1)')
  );
};
