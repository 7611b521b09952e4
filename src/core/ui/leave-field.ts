/** A tap on a button doesn't leave the field on every phone, and what was typed there counts only then. */
export function leaveField(): void {
  const field = document.activeElement;
  if (field?.matches('input, textarea')) (field as HTMLElement).blur();
}
