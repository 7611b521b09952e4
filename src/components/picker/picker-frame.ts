import { Component, input, output, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { PageHeader } from '../page/page-header';
import type { AnyList } from '@app/core/lists/asked-list';
import { injectLeave } from '@app/core/navigation/page-opener';
import { ListContent } from '../page/list-content';
import { SearchField } from '../page/search-field';

/**
 * The frame that pickers share. The rows are its content, buttons for the header's end carry `slot="end"`. The picker
 * hands its choice back through its own `injectLeave`; closing it without a choice gives no value, which changes nothing.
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
  /** What "关闭" hands back, for the few pickers where that is a choice too. */
  readonly closeValue = input<unknown>();
  /** Without a placeholder there is no search. */
  readonly placeholder = input<string>();
  /** What stands in the search, where the picker knows. */
  readonly text = input('');
  /** The frame has it load and search. Without one, the rows come whole and stay as they are. */
  readonly loader = input<AnyList>();
  readonly isPaged = input(true);
  /** A search isn't covered by the loading indicator. */
  readonly searchesQuietly = input(false);

  ngOnInit(): void {
    void this.loader()?.renew();
  }

  protected close(): Promise<void> {
    return this.leave({ value: this.closeValue() });
  }

  /** For pickers that search by themselves: at each keystroke, or when the text is committed. */
  readonly typed = output<string>();
  readonly searched = output<string>();

  protected search(keyword: string): void {
    this.searched.emit(keyword);
    void this.loader()?.change({ keyword }, { isQuiet: this.searchesQuietly() });
  }
}
