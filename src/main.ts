import {
  isDevMode,
  provideBrowserGlobalErrorListeners,
  provideCheckNoChangesConfig,
  provideZonelessChangeDetection,
} from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonicAngular } from '@ionic/angular';
import { AppRoot } from '@app/core/app-root/app-root';

bootstrapApplication(AppRoot, {
  providers: [
    provideZonelessChangeDetection(),
    provideBrowserGlobalErrorListeners(),
    provideIonicAngular({
      mode: 'ios',
      backButtonText: '返回',
      hardwareBackButton: true,
      useSetInputAPI: true,
    }),
    // Reports whatever changed without a signal, which would stay undrawn.
    isDevMode() ? provideCheckNoChangesConfig({ exhaustive: true, interval: 1000 }) : [],
  ],
}).catch((failure) => console.error(failure));
