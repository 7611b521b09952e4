import { Component, input, output, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { PageHeader } from '../page/page-header';
import type { AnyList } from '@app/core/lists/asked-list';
import { injectLeave } from '@app/core/navigation/page-opener';
import { ListContent } from '../page/list-content';
import { SearchField } from '../page/search-field';

/**
 * The common frame of pickers. The rows are its content; buttons at the end of the header have `slot="end"`. The picker
 * gives its choice with its own `injectLeave`. Closing it without a choice gives no value, which changes nothing.
 */
@Component({
  selector: 'picker-frame',
  imports: [PageHeader, ListContent, IonButton, IonToolbar, SearchField],
  templateUrl: './picker-frame.html',
  styles: ':host { display: contents; }',
})
export class PickerFrame implements OnInit {
  private readonly leave = injectLeave<unknown>();

  readonly title = input.required<string>();
  /** The result of "关闭", for the few pickers where closing is a choice too. */
  readonly closeValue = input<unknown>();
  /** Without a placeholder there is no search. */
  readonly placeholder = input<string>();
  /** The text in the search field, if the picker sets it. */
  readonly text = input('');
  /** The frame lets it load and search. Without a loader, the content is shown as it is. */
  readonly loader = input<AnyList>();
  readonly isPaged = input(true);
  /** Searches without the loading indicator. */
  readonly searchesQuietly = input(false);

  ngOnInit(): void {
    void this.loader()?.renew();
  }

  protected close(): Promise<void> {
    return this.leave({ value: this.closeValue() });
  }

  /** For pickers that search without a loader: emitted at each keystroke, or when the text is committed. */
  readonly typed = output<string>();
  readonly searched = output<string>();

  protected search(keyword: string): void {
    this.searched.emit(keyword);
    void this.loader()?.change({ keyword }, { isQuiet: this.searchesQuietly() });
  }
}
