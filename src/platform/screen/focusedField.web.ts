export function getFocusedField() {
  const focused = document.activeElement;
  return focused?.matches('input, textarea') ? focused : null;
}
