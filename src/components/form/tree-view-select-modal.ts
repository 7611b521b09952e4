/*
 * Lets the user choose one node of a tree that arrives as a server answer, and hands the result to
 * the opener through `leave`. `choice` holds the pick until `confirm` passes it on, so choosing a
 * node doesn't have to close the modal. The set of open groups belongs to the opener, which passes
 * it in as a writable signal.
 */
import {
  Component,
  effect,
  input,
  linkedSignal,
  untracked,
  type OnInit,
  type WritableSignal,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AnswerView } from '../page/answer-view';
import { PageHeader } from '../page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { Answer } from '@app/domain/server/answer';
import { findTreeNode, type TreeNode } from '@app/domain/select/tree';
import { TreeViewComponent } from './tree-view';

/** The chosen code. `text` is missing if the user confirmed the present code without choosing again. */
export interface TreeChoice {
  code: string;
  text?: string;
}

/** The result of "清除". */
export const emptyChoice = '$EMPTY';

@Component({
  selector: 'tree-view-select-modal',
  imports: [AnswerView, PageHeader, IonButton, IonContent, IonFooter, IonToolbar, TreeViewComponent],
  templateUrl: './tree-view-select-modal.html',
})
export class TreeViewSelectModalComponent implements OnInit {
  readonly leave = injectLeave<TreeChoice | typeof emptyChoice>();
  protected readonly emptyChoice = emptyChoice;

  readonly title = input('');
  readonly value = input('');
  readonly treeNodes = input.required<Answer<readonly TreeNode[]>>();
  readonly expanded = input.required<WritableSignal<ReadonlySet<TreeNode>>>();

  /**
   * Can be overwritten by a choice, and starts again from the code alone if `value` changes.
   */
  protected readonly choice = linkedSignal<TreeChoice>(() => ({ code: this.value() }));

  constructor() {
    // Opens the groups around the present choice, also when the tree is loaded later.
    effect(() => {
      const chosen = this.value() ? findTreeNode(this.treeNodes().value() ?? [], this.value()) : undefined;
      const groups: TreeNode[] = [];
      // Walks up from the chosen node. For a leaf in group B inside group A this collects B, then
      // A, but not the leaf.
      for (let group = chosen?.parent; group; group = group.parent) groups.push(group);
      // Makes a new set, since a signal that gets the same object reports no change. Groups that
      // were already open stay open.
      if (groups.length) untracked(() => this.expanded().update((open) => new Set([...open, ...groups])));
    });
  }

  ngOnInit(): void {
    // A required input can't be read in the constructor, so this waits until the inputs are set.
    this.treeNodes().retry();
  }

  protected confirm(): void {
    if (this.choice().code) void this.leave({ value: this.choice() });
  }
}
