import { Component, computed, ElementRef, inject, viewChild, type AfterViewInit } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { PageOpener } from '../navigation/page-opener';
import { StartUp } from '../start/start-up';
import { LoadingIndicator } from '../ui/loading-indicator';
import { Toasts } from '../ui/toasts';

/** The one component at the top of the screen: the root stack, and what may lie over it. */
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
  private readonly toasts = inject(Toasts);
  protected readonly loading = inject(LoadingIndicator);
  /** As a list, so that an equal message is a new one on the screen too. */
  protected readonly toast = computed(() => [this.toasts.current()].filter((toast) => !!toast));

  ngAfterViewInit(): void {
    this.pages.attach(this.stack().nativeElement);
    void this.startUp.run();
  }
}
