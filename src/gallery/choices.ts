/*
 * Shows the controls for choosing side by side: a filter bar, selectors for one or several values,
 * inline options and a field for the line of business. What the bar reports goes through say into
 * the signal said, which is shown as JSON below it; the picker opened by complete reports there
 * too. Further buttons act on the bar from outside, by setting its date or by letting the stations
 * arrive late.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { funnelOutline, star } from 'ionicons/icons';
import { pickText } from '@app/components/picker/pick';
import { BaseOtherSelectComponent } from '@app/components/form/base-other-select';
import { ItemSelectorComponent } from '@app/components/form/item-selector';
import { ListFilterBarComponent, type ListFilterButton } from '@app/components/page/list-filter-bar';
import { SelectorInlineComponent } from '@app/components/form/selector-inline';
import { PageOpener } from '@app/core/navigation/page-opener';
import { buildSelectColumns, type SelectOption } from '@app/domain/select/select-columns';
import { known } from '@app/domain/server/answer';

/**
 * Spreading the last string gives ten entries of one character each, so the list has 14. The bar's
 * menu and the picker in complete share it.
 */
const sorts = [
  '最近跟进',
  '最近创建',
  '意向级别',
  '客户名称很长很长的一种排序方式',
  ...'甲乙丙丁戊己庚辛壬癸',
];

@Component({
  selector: 'gallery-choices',
  imports: [
    BaseOtherSelectComponent,
    FormsModule,
    IonButton,
    ItemSelectorComponent,
    ListFilterBarComponent,
    SelectorInlineComponent,
  ],
  template: `
    <section class="bar">
      <h2>列表筛选</h2>
      <list-filter-bar
        [buttons]="buttons"
        (buttonClick)="say('button', $event.target.title)"
        (menuChange)="say($event.target.key, $event.value, $event.current)"
        (selectChange)="say($event.target.key, $event.value)"
      />
      <output>{{ said() }}</output>
      <ion-button size="small" fill="outline" (click)="moveDate()">日期回到元旦</ion-button>
      <ion-button size="small" fill="outline" (click)="bringStations()">站点到达</ion-button>
    </section>
    <section>
      <h2>多选</h2>
      <item-selector aria-label="级别" [multiPickerColumns]="levels" [(ngModel)]="chosen" />
      <output>{{ chosen }}</output>
      <h2>单选</h2>
      <item-selector aria-label="时间" [multiPickerColumns]="times" [isOne]="true" [(ngModel)]="time" />
      <h2>停用</h2>
      <item-selector
        aria-label="停用"
        [multiPickerColumns]="times"
        [ngModel]="['近一周']"
        [disabled]="true"
      />
      <h2>并排</h2>
      <selector-inline [options]="ways" [(ngModel)]="way" />
    </section>
    <section>
      <h2>行业</h2>
      <div class="field">
        <base-other-select
          title="行业"
          placeholder="请选择行业"
          typeNo="profession"
          [(ngModel)]="profession"
        />
      </div>
      <output>{{ profession }}</output>
      <div class="field">
        <base-other-select title="行业" placeholder="停用" typeNo="profession" [disabled]="true" />
      </div>
      <ion-button size="small" fill="outline" (click)="complete()">自动完成</ion-button>
    </section>
  `,
  styleUrls: ['./section.scss', './choices.scss'],
})
export class GalleryChoices {
  private readonly pages = inject(PageOpener);
  /**
   * Can only be read once the view exists, which holds for moveDate because a click calls it.
   */
  private readonly bar = viewChild.required(ListFilterBarComponent);

  protected readonly said = signal('尚未选择');
  /**
   * Undefined means that the stations are still loading; bringStations ends that.
   */
  private readonly stations = signal<readonly SelectOption[] | undefined>(undefined);
  /**
   * The order matters, since moveDate finds the date by its position. The field stations has to be
   * initialized above, because this list takes the signal itself. Each key comes back in the bar's
   * events, where say shows it.
   */
  protected readonly buttons: (ListFilterButton & { key: string })[] = [
    {
      type: 'menu',
      key: 'sort',
      title: '排序',
      options: [
        { label: '全部', value: null },
        ...sorts.map((label, index) => ({ label, value: label, icon: index ? undefined : star })),
      ],
    },
    {
      type: 'select',
      key: 'station',
      title: '站点',
      join: ' ',
      choices: { ...known(undefined), value: this.stations, isLoading: () => !this.stations() },
    },
    { type: 'date', key: 'day', displayFormat: 'M月D日' },
    { type: 'button', key: 'filter', title: '更多', icon: funnelOutline },
  ];

  /**
   * The first character serves as the value, "H" for "H级", so no two labels may begin alike.
   */
  protected readonly levels = buildSelectColumns(
    ['H级', 'A级', 'B级', 'C级', 'N级', '一个放不进一行的很长的级别'].map((label) => ({
      label,
      value: label.slice(0, 1),
    })),
  );
  protected readonly times = buildSelectColumns(
    ['近一周', '近一月', '自定义'].map((label) => ({ label, value: label })),
  );
  protected readonly ways = ['电话', '上门', '微信'].map((label) => ({ label, value: label }));
  /**
   * Holds values, not labels: "H" selects "H级" from the start.
   */
  protected chosen: string[] = ['H'];
  protected time: string[] = [];
  protected way = '电话';
  protected profession = '煤炭运输';

  /**
   * Takes any number of arguments and shows them as one array. In JSON an undefined entry of an
   * array reads null.
   */
  protected say(...event: unknown[]): void {
    this.said.set(JSON.stringify(event));
  }

  protected moveDate(): void {
    // Counted from 0, this is the third button, the date.
    this.bar().setValue(2, '2026-01-01');
  }

  protected bringStations(): void {
    // The label is also the value, and each further argument becomes a department below the
    // station.
    const station = (label: string, ...departments: string[]) => ({
      label,
      value: label,
      children: departments.map((name) => ({ label: name, value: name })),
    });
    // The bar's isLoading reads this signal, so setting it also ends the loading.
    this.stations.set([station('总部展厅', '销售一部', '销售二部'), station('城东服务站', '配件部')]);
  }

  protected async complete(): Promise<void> {
    // Waits until the picker has given its answer, which then replaces the bar's last message.
    this.say(await pickText(this.pages, { title: '排序', list: sorts }));
  }
}
