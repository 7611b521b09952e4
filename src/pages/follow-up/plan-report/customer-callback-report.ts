import { Component, inject, input, linkedSignal, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { cameraOutline, locateOutline } from 'ionicons/icons';
import { doWithoutPhotos } from '@app/components/files/missing-photos';
import { FormPanel } from '@app/components/form/form-panel';
import { pickLocation } from '@app/components/map/pick';
import { PlaceFinder } from '@app/components/map/place-finder';
import { LightIcon } from '@app/components/page/light-icon';
import { PageHeader } from '@app/components/page/page-header';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { AvatarStorage } from '@app/core/server/avatar-storage';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import { Dialogs } from '@app/core/ui/dialogs';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import type { InterestedCustomer } from '@app/domain/customer/customer-aggregate';
import type { CustomerVisitPlan } from '@app/domain/follow-up/customer-plan';
import { missingFields, requiredMessage, type FormField } from '@app/domain/form/form-field';
import { today } from '@app/domain/time/days';

/**
 * How a planned visit went: when, what, where, and photos. Only `CustomerCallbackDetailPage` opens it, which users
 * never see.
 */
@Component({
  selector: 'page-customer-callback-report',
  imports: [FormPanel, IonButton, IonContent, LightIcon, PageHeader],
  templateUrl: './customer-callback-report.html',
  styleUrl: './customer-callback-report.scss',
  providers: [Work],
})
export class CustomerCallbackReportPage implements OnInit {
  private readonly dialogs = inject(Dialogs);
  private readonly pages = inject(PageOpener);
  private readonly followUps = inject(FollowUps);
  private readonly session = inject(Session);
  private readonly storage = inject(AvatarStorage);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly leave = injectLeave();

  readonly back = input<CustomerVisitPlan>();
  readonly onSave = input<(saved: CustomerVisitPlan) => unknown>();

  protected readonly cameraIcon = cameraOutline;
  protected readonly fields: FormField<CustomerVisitPlan>[] = [
    {
      kind: 'date',
      key: 'realBackTime',
      label: '实际跟进日期',
      otherNames: ['实际跟进时间'],
      placeholder: '点击选择实际跟进日期',
      isRequired: true,
    },
    { kind: 'area', key: 'backContent', label: '跟进详情', isRequired: true },
    {
      kind: 'text',
      key: 'address',
      label: '地址',
      placeholder: '请输入备注地址',
      action: { icon: locateOutline, label: '选择地点' },
    },
  ];

  protected readonly edited = new EditedRecord((): CustomerVisitPlan => {
    const back = this.back() ?? {};
    return { ...back, realBackTime: back.realBackTime || today() };
  });
  protected readonly plan = this.edited.value;
  protected readonly pics = linkedSignal((): readonly string[] => {
    const { pics } = this.back() ?? {};
    return pics ? pics.split(',') : [];
  });
  /** Photos can only be added once the server has given this token. */
  protected readonly uploadToken = new Latest(() => this.storage.getToken());
  private readonly finder = new PlaceFinder((place) => this.edited.add(placeOf(place)));
  /** The uploads under way. Each gives the address of its photo. */
  protected readonly uploads = signal<readonly Promise<string>[]>([]);

  constructor() {
    const hasPhotos = () => this.pics().join(',') !== (this.back()?.pics ?? '') || this.uploads().length > 0;
    guardChanges(() => this.edited.isChanged() || hasPhotos());
  }

  ngOnInit(): void {
    const back = this.back();
    if (!back) return void this.leave({ fallback: 'CustomerListPage' });
    void this.uploadToken.refresh();
    if (!Number(back.longitude) && !Number(back.latitude)) void this.finder.findPhone();
  }

  protected async selectLocation(): Promise<void> {
    const { longitude, latitude } = this.plan();
    const pick = await pickLocation(this.pages, { center: [longitude, latitude] });
    if (!pick) return;
    this.finder.stop();
    const nowhere = { address: null, longitude: null, latitude: null };
    const place = pick.length ? placeOf(await this.finder.read(pick)) : nowhere;
    this.edited.change(place);
  }

  protected async addPicture(chooser: HTMLInputElement): Promise<void> {
    const picture = chooser.files?.[0];
    // Without this, choosing the same file again would go unnoticed.
    chooser.value = '';
    if (!picture) return;
    const upload = this.storage.add(picture);
    this.uploads.update((uploads) => [...uploads, upload]);
    try {
      const address = await upload;
      if (!this.endUpload(upload)) return;
      this.pics.update((pics) => [...pics, address]);
      this.toasts.show('图片上传成功', 2000);
    } catch (failure) {
      if (!this.endUpload(upload)) return;
      this.toasts.show(typeof failure === 'string' ? failure : '图片上传失败', 2000);
    }
  }

  /** Gives false if the user has removed the photo meanwhile. */
  private endUpload(upload: Promise<string>): boolean {
    const isWanted = this.uploads().includes(upload);
    this.uploads.update((uploads) => uploads.filter((other) => other !== upload));
    return isWanted;
  }

  protected async removePic(pic: string): Promise<void> {
    if (await this.isToGo()) this.pics.update((pics) => pics.filter((other) => other !== pic));
  }

  protected async removeUpload(upload: Promise<string>): Promise<void> {
    if (await this.isToGo()) this.endUpload(upload);
  }

  private async isToGo(): Promise<boolean> {
    return (await this.dialogs.ask('删除', '确认要删除该图片吗?', '取消', '确定')) === '确定';
  }

  protected async save(): Promise<void> {
    const missing = missingFields(this.fields, this.plan());
    if (missing.length) return this.toasts.refuse(requiredMessage(missing), 2000);
    if (!(await this.hasPhotos())) return;
    const saved = await this.work.run(async () => {
      const plan = { ...this.plan(), pics: this.pics().join(',') };
      await this.followUps.report(plan);
      return plan;
    });
    if (!saved) return;
    this.onSave()?.(saved.result);
    await this.leave({ fallback: 'CustomerCallbackDetailPage', parameters: { back: saved.result } });
  }

  private async hasPhotos(): Promise<boolean> {
    const checkLogin = this.session.watchLogin();
    while (this.uploads().length) {
      const ended = await this.work.ask(
        async () => {
          const arrivals = await Promise.allSettled(this.uploads());
          checkLogin();
          return arrivals;
        },
        '正在上传图片...',
        notSent,
      );
      if (!ended) return false;
      if (ended.result.some(({ status }) => status === 'rejected')) return doWithoutPhotos(this.dialogs);
    }
    return true;
  }
}

/** The address leaves out the province, which goes without saying. */
function placeOf({
  longitude,
  latitude,
  city,
  area,
  location_address,
}: Partial<InterestedCustomer>): CustomerVisitPlan {
  const line = location_address?.trim();
  const address = [[city, area].join(''), line].filter((part) => part).join(' ');
  return { ...(longitude !== undefined && { longitude, latitude }), ...(address && { address }) };
}
