/*
 * Shows how to reach a colleague, with links for calling and writing. The contact handed in by the
 * opener fills the card at once, and a fresh answer for the same user replaces it as soon as it
 * arrives. Without a contact nothing is asked and the page leaves again.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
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
import { Latest } from '@app/core/server/latest';
import { StaffDirectory } from '@app/core/staff/staff-directory';
import type { StaffContact } from '@app/domain/staff/staff-contact';

/** A colleague's card. At first it shows what the directory knows, then what the server answers. */
@Component({
  selector: 'page-contact-detail',
  imports: [PageHeader, AutoAvatarComponent, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList],
  templateUrl: './contact-detail.html',
  styleUrl: './contact-detail.scss',
})
export class ContactDetailPage implements OnInit {
  private readonly directory = inject(StaffDirectory);
  private readonly leave = injectLeave();

  readonly contact = input<StaffContact>();
  /**
   * The contact is read when the question is asked, not when the field is created, since inputs
   * aren't set by then. The `!` holds because `ngOnInit` refreshes only with a contact.
   */
  private readonly current = new Latest(() => this.directory.get(this.contact()!.user_id));
  /**
   * The answer replaces the contact as a whole; single fields aren't merged.
   */
  protected readonly shown = computed(() => this.current.value() ?? this.contact());

  protected readonly entries = computed(() => {
    // With no contact the values are `undefined`, and the list can still be built.
    const { mobile, phone, email, icq } = this.shown() ?? {};
    return [
      { title: '移动电话', value: mobile, link: 'tel:', icon: callOutline },
      { title: '办公电话', value: phone, link: 'tel:', icon: callOutline },
      { title: '邮箱', value: email, link: 'mailto:', icon: mailOutline },
      { title: 'QQ', value: icq },
    ];
  });

  ngOnInit(): void {
    if (this.contact()) void this.current.refresh();
  }

  /** Without a colleague to show, the page closes itself. */
  ionViewDidEnter(): void {
    // Ionic calls this when the page has finished entering, so it doesn't leave in the middle of
    // its own transition.
    if (!this.contact()) void this.leave();
  }
}
