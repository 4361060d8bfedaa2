/**
 * Selects through the DOM; without `end` the range is empty, which leaves a caret at `start`.
 */
export function setCaret(field: unknown, start: number, end = start) {
  (field as HTMLTextAreaElement).setSelectionRange(start, end);
}
