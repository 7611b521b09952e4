/*
 * Runs the contacts component on fixed people by providing a replacement AddressBook at component
 * level. The replacement reaches this component and its children only, so injectors elsewhere keep
 * their own AddressBook.
 */
import { Component } from '@angular/core';
import { ContactsComponent } from '@app/components/staff/contacts';
import { AddressBook } from '@app/phone/address-book';

/**
 * Covers one number written with and without +86, a landline, and a person with no number.
 */
const contacts = [
  { name: '张三', numbers: ['+86 139-0000 0001'] },
  { name: '单雄信', numbers: ['13900000002', '+8613900000002', '0516-1234567'] },
  { name: 'John 王', numbers: ['13900000003'] },
  { name: 'Mary', numbers: ['13900000004'] },
  { name: '没有号码', numbers: [] },
  { name: '重庆长行重工乐行有限公司', numbers: ['13900000005'] },
];

/** The address-book picker with sample people, since browsers have no address book. */
@Component({
  selector: 'app-sample-contacts',
  imports: [ContactsComponent],
  template: '<contacts />',
  styles: ':host, contacts { display: contents; }',
  providers: [{ provide: AddressBook, useValue: { getContacts: async () => contacts } }],
})
export class SampleContacts {}
