/*
 * Draws one tab for each vehicle group and makes the chosen one current by setting the index in
 * the shared editor, which other sections read through group(). Choosing and adding both leave the
 * focused field before they touch the groups, while removal is handed to the saving service. The
 * tabs come from the editor's values, so they follow changes of model and quantity.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TabBarComponent } from '@app/components/page/tab-bar';
import { leaveField } from '@app/core/ui/leave-field';
import { Toasts } from '@app/core/ui/toasts';
import { shortVehicleNo } from '@app/domain/vehicle/vehicle-no';
import { ContractEditor } from './contract-editor';
import { ContractSaving } from './contract-saving';

/** The contract's vehicle groups, one of which is current in all parts of the page. */
@Component({
  selector: 'group-strip',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [TabBarComponent],
  template: `
    <!-- Drawn anew when the buttons appear: they take room, and the current tab has to scroll into view. -->
    @for (isChangeable of [isOpen() && editor.mayAdd()]; track isChangeable) {
      <tab-bar
        data-needs-numbers
        [tabs]="tabs()"
        [currentKey]="editor.vehicleGroupIndex()"
        (currentKeyChange)="choose(+($event ?? 0))"
      />
    }
    @if (isOpen() && editor.mayAdd()) {
      <button type="button" data-needs-numbers (click)="add()">增加</button>
      @if (tabs().length > 1) {
        <button type="button" class="remove" (click)="saving.removeGroup()">删除</button>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      background: #fff;
    }

    tab-bar {
      flex: 1;
      min-width: 0;
    }

    button {
      min-width: 44px;
      min-height: 44px;
      padding-inline: 8px;
      background: none;
      color: var(--ion-color-primary);
      font-size: 0.875rem;
    }

    .remove {
      color: var(--ion-color-danger);
    }
  `,
})
export class GroupStrip {
  protected readonly editor = inject(ContractEditor);
  protected readonly saving = inject(ContractSaving);

  private readonly toasts = inject(Toasts);

  /** Whether this strip has the buttons to add and remove groups. */
  readonly isOpen = input(true);
  readonly added = output();

  /**
   * The key is the position in the list, the same number that vehicleGroupIndex holds. Comparing
   * by content keeps the old array when other fields of a group change, so the tab bar isn't given
   * new tabs at each keystroke. A group without a model and with 3 vehicles is titled "0:3台".
   */
  protected readonly tabs = computed(
    () =>
      this.editor.values().vehicleGroupList.map((group, key) => ({
        key,
        title: `${shortVehicleNo(group.vehicle_vno) || 0}:${String(group.vehicle_quantity ?? '')}台`,
      })),
    { equal: (before, now) => JSON.stringify(before) === JSON.stringify(now) },
  );

  /** Leaves the focused field first, so that its text is stored in the group it was typed for. */
  protected choose(index: number): void {
    leaveField();
    this.editor.vehicleGroupIndex.set(index);
  }

  protected add(): void {
    leaveField();
    const group = this.editor.group()?.group;
    // A current group that is new and still lacks a model blocks the next one. It is read after
    // leaveField, so that what was typed last counts.
    if (group?.opCode === 'CREATE' && !group.vehicle_vno) this.toasts.show('请先选择当前分组的车型');
    else this.editor.addSegment();
    // A new Set is needed, as a signal doesn't notify its readers when the same object is
    // returned. The section is opened, and "added" emitted, after the message too, where the model
    // still has to be picked.
    this.editor.isShow.update((names) => new Set([...names, 'vehicleGroupList']));
    this.added.emit();
  }
}
