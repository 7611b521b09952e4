import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SecureStorage } from '@app/phone/secure-storage';
import { Drafts } from '../session/drafts';
import { keepInHand } from './keep-in-hand';

const place = 'followUp:open';

/** A form for a customer, to complete the plan `b1`. */
@Component({ template: '' })
class Form {
  readonly text = signal('');
  readonly photos = signal(['新.png']);

  constructor() {
    const parts = { text: this.text, photos: this.photos };
    const of = () => ({ customer: 'c1', plan: 'b1' });
    keepInHand(
      place,
      of,
      () => false,
      parts,
      async () => false,
    );
  }
}

const parts = { text: '客户下周来看车', photos: ['旧.png'] };
const ofPlan = { customer: 'c1', plan: 'b1' };

test.each([
  ['comes back for the same plan', { of: ofPlan, parts }, ['客户下周来看车', '旧.png'], false],
  ['stays for another plan', { of: { ...ofPlan, plan: 'b2' }, parts }, ['', '新.png'], true],
  ['without a part comes back without it', { of: ofPlan, parts: { text: '甲' } }, ['甲', '新.png'], false],
  ['with its parts in a row stays', { of: 'c1', parts: ['甲', ['旧.png']] }, ['', '新.png'], true],
  ['that can’t be read is deleted', {}, ['', '新.png'], false],
])('a copy %s', async (_, copy, shown, isLeft) => {
  const secrets = new Map<string, string>();
  const keychain = {
    get: async (key: string) => secrets.get(key) ?? null,
    set: async (key: string, secret: string) => void secrets.set(key, secret),
    remove: async (key: string) => void secrets.delete(key),
  };
  TestBed.configureTestingModule({ providers: [{ provide: SecureStorage, useValue: keychain }] });
  await TestBed.inject(Drafts).keep(place, copy);
  const fixture = TestBed.createComponent(Form);
  await fixture.whenStable();
  await new Promise((resolve) => setTimeout(resolve));
  const { text, photos } = fixture.componentInstance;
  expect([text(), ...photos()]).toEqual(shown);
  expect(secrets.has(place)).toBe(isLeft);
});
