/*
 * Lays out the header, the facts, the photos and the footer for a follow-up that the parent
 * supplies. Whether realBackTime is filled decides between planned and finished, and with it the
 * stamp, the photos and the start button. Taps are only passed on as outputs, so loading,
 * navigation and saving are up to the parent.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { Fact } from '@app/domain/text/fact';
import { PhotoList } from '../files/photo-list';
import { PageHeader } from '../page/page-header';
import { RecordTitle } from '../page/record-title';
import { FactGrid } from '../text/fact-grid';

/**
 * Names just the fields the template reads, so different kinds of records fit if they have them.
 * Each may be missing or null.
 */
interface ShownFollowUp {
  visitorName?: string | null;
  /**
   * A missing or empty address is replaced by a fixed text in the title.
   */
  visitorAddress?: string | null;
  /**
   * While this is empty, the stamp is "back-plan.svg" and the start button is offered. Once
   * filled, the stamp is "back-finished.svg" and the start button goes.
   */
  realBackTime?: string | null;
  /**
   * Addresses joined by ",", as the photo list expects. They are shown only if realBackTime is
   * filled, too.
   */
  pics?: string | null;
}

/** The content of a page for one follow-up: what is planned, or how it went, and what comes next. */
@Component({
  selector: 'follow-up-view',
  imports: [FactGrid, IonButton, IonContent, IonFooter, IonToolbar, PageHeader, PhotoList, RecordTitle],
  template: `
    @let back = followUp();

    <page-header title="跟进详情">
      <ion-toolbar>
        <record-title [name]="back.visitorName" [place]="back.visitorAddress || '暂未填写地址'" />
      </ion-toolbar>
    </page-header>
    <ion-content color="light">
      <div class="card">
        <fact-grid [facts]="facts()" (opened)="opened.emit($event)" />
        @if (back.realBackTime && back.pics) {
          <photo-list [pics]="back.pics" />
        }
        <img [src]="'assets/imgs/back-' + (back.realBackTime ? 'finished' : 'plan') + '.svg'" alt="" />
      </div>
      <ng-content />
    </ion-content>
    @if (!back.realBackTime || showContinue()) {
      <ion-footer>
        <ion-toolbar>
          @if (!back.realBackTime) {
            <ion-button expand="block" (click)="started.emit()">开始跟进</ion-button>
          }
          @if (showContinue()) {
            <ion-button expand="block" (click)="continued.emit()">继续跟进</ion-button>
          }
        </ion-toolbar>
      </ion-footer>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    .card {
      position: relative;
    }

    /* Leaves room for the stamp. */
    fact-grid {
      --first-end: 124px;
    }

    img {
      position: absolute;
      top: -6px;
      right: 40px;
      width: 72px;
      pointer-events: none;
    }

    ion-button {
      margin: 4px 16px;
    }
  `,
})
export class FollowUpView {
  readonly followUp = input.required<ShownFollowUp>();
  readonly facts = input.required<readonly Fact[]>();
  /** Whether to offer another follow-up, because none is planned after this one. */
  readonly showContinue = input(false);
  /** Emitted with `opens` of the tapped fact. */
  readonly opened = output<string>();
  /**
   * Can only come from a follow-up without realBackTime, since its button is drawn just then.
   */
  readonly started = output();
  /**
   * Depends on showContinue alone. If that is set for a planned follow-up, both buttons appear.
   */
  readonly continued = output();
}
