import {
  ErrorHandler,
  inject,
  isDevMode,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
  provideCheckNoChangesConfig,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular/provide';
import { arrowDown } from 'ionicons/icons';
import { AppRoot } from '@app/core/app-root/app-root';
import { slidePage } from '@app/core/navigation/page-transition';
import { UncaughtErrors } from '@app/core/server/uncaught-errors';
import { StartUp } from '@app/core/start/start-up';

bootstrapApplication(AppRoot, {
  providers: [
    // `StartUp` is created before anything is drawn, because it asks the phone who is logged in.
    provideAppInitializer(() => void inject(StartUp)),
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: UncaughtErrors },
    provideIonicAngular({
      mode: 'ios',
      backButtonText: '返回',
      // `BackKey` handles the back button instead, because it knows our stacks and guards.
      hardwareBackButton: false,
      useSetInputAPI: true,
      navAnimation: slidePage,
      // The icon while a page is pulled down. The default is a paused spinner, which looks like a dash.
      refreshingIcon: arrowDown,
    }),
    // Reports values that were changed without a signal, because the change would never be drawn.
    isDevMode() ? provideCheckNoChangesConfig({ exhaustive: true, interval: 1000 }) : [],
  ],
}).catch((failure) => console.error(failure));
