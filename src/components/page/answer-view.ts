import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { refreshOutline } from 'ionicons/icons';
import type { AnswerState } from '@app/domain/server/answer';
import { EmptyListView } from './empty-list-view';

/**
 * Shown in place of an answer's rows or figures while they are loading, when they have failed (a tap tries again), or
 * when there are none.
 */
@Component({
  selector: 'answer-view',
  imports: [EmptyListView, IonIcon],
  template: `
    @if (state().hasFailed() && state().isForbidden()) {
      <empty-list-view text="您没有查看权限" [isPart]="isPart()" />
    } @else if (state().hasFailed()) {
      <button type="button" (click)="state().retry()">
        <ion-icon [icon]="retryIcon" aria-hidden="true" />加载失败，点击重试
      </button>
    } @else if (state().isLoading()) {
      @if (!isCovered()) {
        <p role="status">请稍候...</p>
      }
    } @else if (state().empty()) {
      <empty-list-view [text]="emptyText()" [isPart]="isPart()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    button,
    p {
      display: flex;
      gap: 8px;
      align-items: center;
      justify-content: center;
      width: 100%;
      min-height: 64px;
      margin: 0;
      background: none;
      color: var(--ion-color-medium);
      font-size: 0.875rem;
    }

    /* On a whole page, this text stands lower, so that the toast with the reason doesn't cover it. */
    :host(:not(.part)) button {
      min-height: 240px;
    }

    p {
      animation: loading-appear 0.7s;
    }

    ion-icon {
      color: var(--ion-color-primary);
      font-size: 1.25rem;
    }
  `,
  host: { '[class.part]': 'isPart()' },
})
export class AnswerView {
  readonly state = input.required<AnswerState>();
  readonly emptyText = input('暂无符合条件的数据');
  /** Smaller, for one of several answers on a page. */
  readonly isPart = input(false);
  /** Set if something else already shows that the answer is loading. */
  readonly isCovered = input(false);
  protected readonly retryIcon = refreshOutline;
}
