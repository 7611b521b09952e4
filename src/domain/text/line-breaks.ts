/** Servers send the line breaks of whatever system a text was typed on. Shown with `white-space: pre-line`. */
export function unifyLineBreaks(text: string | null | undefined): string {
  return (text ?? '').replace(/\r\n?/g, '\n');
}
