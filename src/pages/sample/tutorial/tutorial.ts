/*
 * Shows introductory slides side by side in a scrolling element and then starts the application at
 * the welcome page. The scroll position is the source of truth: the current index and the
 * visibility of the skip button are both derived from it.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { arrowForward } from 'ionicons/icons';
import { PageOpener } from '@app/core/navigation/page-opener';

/** A sample that no page opens: four slides about what the application does. */
@Component({
  selector: 'page-tutorial',
  imports: [IonButton, IonContent, IonIcon],
  templateUrl: './tutorial.html',
  styleUrl: './tutorial.scss',
})
export class TutorialPage {
  private readonly pages = inject(PageOpener);
  protected readonly arrowForward = arrowForward;

  /**
   * `document.dir` is empty when the document sets no direction, which means left to right.
   */
  protected readonly dir = document.dir || 'ltr';
  protected readonly slides = [
    {
      title: '管理客户',
      description: '客户、线索和跟进都在一处。',
      image: 'assets/img/ica-slidebox-img-1.png',
    },
    {
      title: '签订合同',
      description: '在手机上制作合同并提交审批。',
      image: 'assets/img/ica-slidebox-img-2.png',
    },
    {
      title: '查看报表',
      description: '销量、目标和库存一目了然。',
      image: 'assets/img/ica-slidebox-img-3.png',
    },
  ];
  protected readonly current = signal(0);
  protected readonly showSkip = signal(true);

  /** From the middle between two slides on, the next one is the current one. */
  protected onSlideChangeStart(show: HTMLElement): void {
    // With a width of 390, a position of 590 gives 1.51 and so index 2, while 580 gives 1.49 and
    // index 1. In right-to-left documents `scrollLeft` is negative, hence `Math.abs`.
    this.current.set(Math.round(Math.abs(show.scrollLeft) / show.clientWidth));
    // Indexes 0 to 2 are the slides listed above. Index 3, the one after them, hides the button.
    this.showSkip.set(this.current() < this.slides.length);
  }

  protected startApp(): Promise<void> {
    return this.pages.setFirst('WelcomePage');
  }
}
