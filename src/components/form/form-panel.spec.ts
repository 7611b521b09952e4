/*
 * Checks that a form panel and an edited record work together when a value arrives between two
 * drawings: what is typed then must be merged into the record, not replace it with the state last
 * drawn.
 */
import { TestBed } from '@angular/core/testing';
import { EditedRecord } from '@app/core/ui/edited-record';
import type { FormField } from '@app/domain/form/form-field';
import { FormPanel } from './form-panel';

interface Place {
  name?: string;
  city?: string;
}

test('typing doesn’t undo a value that has come but isn’t drawn yet', () => {
  const panel = TestBed.createComponent(FormPanel<Place>);
  const edited = new EditedRecord<Place>(() => ({}));
  const fields: FormField<Place>[] = [{ kind: 'text', key: 'name', label: '名称' }];
  panel.componentInstance.changed.subscribe((changes) => edited.change(changes));
  panel.componentRef.setInput('fields', fields);
  // The panel gets the record as it is now. The city added below never reaches this input, so a
  // panel that emitted its whole record would lose "济宁市".
  panel.componentRef.setInput('record', edited.value());
  panel.detectChanges();

  edited.add({ city: '济宁市' });
  const field = (panel.nativeElement as HTMLElement).querySelector('textarea')!;
  field.value = '展厅';
  field.dispatchEvent(new Event('input'));
  expect(edited.value()).toEqual({ name: '展厅', city: '济宁市' });
});
