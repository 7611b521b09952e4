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
    // Made before anything is drawn: it asks the phone who is logged in.
    provideAppInitializer(() => void inject(StartUp)),
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useClass: UncaughtErrors },
    provideIonicAngular({
      mode: 'ios',
      backButtonText: '返回',
      // `BackKey` knows our stacks and guards, too.
      hardwareBackButton: false,
      useSetInputAPI: true,
      navAnimation: slidePage,
      // What shows while a page is pulled down. By default it is a spinner, which stands still as a dash.
      refreshingIcon: arrowDown,
    }),
    // Reports whatever changed without a signal, which would stay undrawn.
    isDevMode() ? provideCheckNoChangesConfig({ exhaustive: true, interval: 1000 }) : [],
  ],
}).catch((failure) => console.error(failure));
