import { namedLabels } from '@app/domain/form/named-labels';

const labelOf = (row: Element) =>
  (row.querySelector('.label')?.textContent ?? '').replace(/[*:：]/g, '').trim();

/**
 * In the form on top: marks the rows that a refusal names by their labels, each until it is touched, and brings the first
 * of them in sight.
 */
export function markNamedFields(message: string): void {
  const seen = [...document.querySelectorAll('form-row')].filter((row) => row.getClientRects().length);
  const page = seen.at(-1)?.closest('.ion-page');
  const rows = seen.filter((row) => row.closest('.ion-page') === page);
  const named = namedLabels(message, rows.map(labelOf));
  const marked = rows.filter((row) => row.classList.toggle('refused', named.has(labelOf(row))));
  for (const row of marked) {
    const clear = () => row.classList.remove('refused');
    for (const touch of ['click', 'input']) row.addEventListener(touch, clear, { once: true });
  }
  marked[0]?.scrollIntoView({ block: 'center', behavior: 'smooth' });
}
