/*
 * Keeps three choices in linked signals: the industry group, the detailed industry and the
 * standing. The last two start from the given customer, and the group is looked up from the
 * detailed industry. The chosen group decides which detailed industries are offered. Saving closes
 * the picker with the detailed industry and the standing, but not the group.
 */
import { Component, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Toasts } from '@app/core/ui/toasts';
import { customerStandings } from '@app/domain/customer/code-lists';
import { detailIndustryColumns, industryColumns, industryGroupOf } from '@app/domain/customer/industries';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ItemSelectorComponent } from '../form/item-selector';
import { AnswerView } from '../page/answer-view';
import { PickerFrame } from '../picker/picker-frame';

interface CustomerTag {
  profession: readonly string[];
  objectProperty: readonly string[];
}

/** Classifies a customer by industry, in two levels, and by standing. Gives a list with one element for each. */
@Component({
  selector: 'customer-tag',
  imports: [AnswerView, IonButton, ItemSelectorComponent, PickerFrame],
  templateUrl: './customer-tag.html',
  styleUrl: './customer-tag.scss',
})
export class CustomerTagComponent {
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  readonly leave = injectLeave<CustomerTag>();

  readonly customer = input<{ profession?: string | null; object_property?: string | null }>({});

  protected readonly professionData = new Latest(() => this.sysInfo.getBaseOther('profession'));
  /**
   * Empty until the answer has arrived, so that the columns can be computed from the start.
   */
  private readonly industries = computed(() => this.professionData.value() ?? []);

  protected readonly profession = linkedSignal(() => listOf(this.customer().profession));
  protected readonly objectProperty = linkedSignal(() => listOf(this.customer().object_property));
  /**
   * The profession is read untracked because `chooseIndustry` sets the group and then empties the
   * profession. If this signal depended on the profession, that second step would compute the
   * group anew and undo the choice. The group is looked up again when the industries arrive.
   */
  protected readonly professionParent = linkedSignal(() =>
    listOf(industryGroupOf(this.industries(), untracked(this.profession)[0])),
  );

  protected readonly professionConfig = computed(() => industryColumns(this.industries()));
  protected readonly professionsConfig = computed(() =>
    detailIndustryColumns(this.industries(), this.professionParent()[0], this.customer().profession),
  );
  protected readonly objectPropertyConfig = buildSelectColumns(
    customerStandings.map((standing) => ({ label: standing, value: standing })),
  );

  constructor() {
    this.professionData.prepare();
  }

  /** Each industry has its own detailed industries, so a choice among these is cleared when the industry changes. */
  protected chooseIndustry(chosen: readonly string[]): void {
    // A tap on the group that is already chosen keeps the detailed industry.
    if (chosen[0] === this.professionParent()[0]) return;
    this.professionParent.set(chosen);
    this.profession.set([]);
  }

  protected clear(): void {
    this.professionParent.set([]);
    this.profession.set([]);
    this.objectProperty.set([]);
  }

  protected save(): void {
    const [profession, objectProperty] = [this.profession(), this.objectProperty()];
    // If both are missing, only the message about the industry appears. The picker stays open
    // until both are chosen.
    if (!profession.length) this.toasts.show('客户行业是必填项,请选择客户行业');
    else if (!objectProperty.length) this.toasts.show('客户地位是必填项,请选择客户地位');
    else void this.leave({ value: { profession, objectProperty } });
  }
}

/**
 * Null, undefined and '' all give an empty list. With [''] instead, the length checks in `save`
 * would take a missing value for a choice.
 */
function listOf(value: string | null | undefined): readonly string[] {
  return value ? [value] : [];
}
