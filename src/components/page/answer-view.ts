import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { refreshOutline } from 'ionicons/icons';
import type { AnswerState } from '@app/domain/server/answer';
import { EmptyListView } from './empty-list-view';

/** Stands where an answer's rows or figures would: it has failed and can be asked for again, or there is nothing in it. */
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

    /* A whole page says it below the place of the short message that tells why. */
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
  /** One of several on a page: small. */
  readonly isPart = input(false);
  /** Something larger says that it loads. */
  readonly isCovered = input(false);
  protected readonly retryIcon = refreshOutline;
}
