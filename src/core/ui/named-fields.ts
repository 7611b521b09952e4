import { namedLabels } from '@app/domain/form/named-labels';
import { findWrongNumber } from './wrong-number';

const namesOf = (row: HTMLElement) =>
  row.dataset['names']?.split(',') ?? [
    (row.querySelector('.label')?.textContent ?? '').replace(/[*:：]/g, '').trim(),
  ];

/**
 * Marks the rows of the topmost form that a refusal names, each until the user touches it, and scrolls to the first.
 */
export function markNamedFields(message: string): void {
  const seen = [...document.querySelectorAll<HTMLElement>('form-row')].filter(
    (row) => row.getClientRects().length,
  );
  const page = seen.at(-1)?.closest('.ion-page');
  const rows = seen.filter((row) => row.closest('.ion-page') === page);
  const named = namedLabels(message, rows.flatMap(namesOf));
  const marked = rows.filter((row) =>
    row.classList.toggle('refused', namesOf(row).some((name) => named.has(name)) || !!findWrongNumber(row)),
  );
  for (const row of marked) {
    const clear = () => row.classList.remove('refused');
    for (const touch of ['click', 'input']) row.addEventListener(touch, clear, { once: true });
  }
  (marked[0] ?? findWrongNumber(page))?.scrollIntoView({ block: 'center', behavior: 'smooth' });
}
