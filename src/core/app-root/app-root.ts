import { Component, ElementRef, inject, viewChild, type AfterViewInit } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { PageOpener } from '../navigation/page-opener';
import { StartUp } from '../start/start-up';
import { LoadingIndicator } from '../ui/loading-indicator';

/** The one component at the top of the screen: the root stack, and the indicator that may cover it. */
@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav],
  templateUrl: './app-root.html',
  styleUrl: './app-root.scss',
})
export class AppRoot implements AfterViewInit {
  private readonly pages = inject(PageOpener);
  private readonly startUp = inject(StartUp);
  private readonly stack = viewChild.required<IonNav, ElementRef<HTMLIonNavElement>>(IonNav, {
    read: ElementRef,
  });
  protected readonly loading = inject(LoadingIndicator);

  ngAfterViewInit(): void {
    this.pages.attach(this.stack().nativeElement);
    void this.startUp.run();
  }
}
