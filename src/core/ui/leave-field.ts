/**
 * Ends typing in the current field, since what was typed counts only then. On some phones, a tap on a button doesn't do
 * this.
 */
export function leaveField(): void {
  const field = document.activeElement;
  if (field?.matches('input, textarea')) (field as HTMLElement).blur();
}
