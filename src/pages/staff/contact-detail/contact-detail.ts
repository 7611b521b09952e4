import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { callOutline, mailOutline } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { StaffContact } from '@app/domain/staff/staff-contact';

/** A colleague's card: what the directory knew at once, then what the server knows now. */
@Component({
  selector: 'page-contact-detail',
  imports: [PageHeader, AutoAvatarComponent, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList],
  templateUrl: './contact-detail.html',
  styleUrl: './contact-detail.scss',
})
export class ContactDetailPage implements OnInit {
  private readonly api = inject(Api);
  private readonly leave = injectLeave();

  readonly contact = input<StaffContact>();
  protected readonly shown = linkedSignal(() => this.contact());

  protected readonly entries = computed(() => {
    const { mobile, phone, email, icq } = this.shown() ?? {};
    return [
      { title: '移动电话', value: mobile, link: 'tel:', icon: callOutline },
      { title: '办公电话', value: phone, link: 'tel:', icon: callOutline },
      { title: '邮箱', value: email, link: 'mailto:', icon: mailOutline },
      { title: 'QQ', value: icq },
    ];
  });

  async ngOnInit(): Promise<void> {
    const userId = this.contact()?.user_id;
    if (!userId) return;
    try {
      const { data } = await this.api.get<StaffContact>(ApiEndpoints.Contact.Get, { userId });
      if (data) this.shown.set(data);
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  /** Without anybody to show, there is nothing to stay for. */
  ionViewDidEnter(): void {
    if (!this.contact()) void this.leave();
  }
}
