import { Component, computed, ElementRef, inject, viewChild, type AfterViewInit } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';
import { PageOpener } from '../navigation/page-opener';
import { StartUp } from '../start/start-up';
import { LoadingIndicator } from '../ui/loading-indicator';
import { Toasts } from '../ui/toasts';

/** The outermost component: the root stack of pages, with the loading indicator and the toasts over it. */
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
  /** A list of one toast or none. Even an equal message gets a new element in it, and so appears anew. */
  protected readonly toast = computed(() => [this.toasts.current()].filter((toast) => !!toast));

  ngAfterViewInit(): void {
    this.pages.attach(this.stack().nativeElement);
    void this.startUp.run();
  }
}
