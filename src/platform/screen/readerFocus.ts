import { AccessibilityInfo, type HostInstance, TextInput } from 'react-native';

/** Where a screen reader can be. */
export type ReaderPlace = HostInstance;

let pressed: ReaderPlace | undefined;

export function notePress(control: ReaderPlace | number) {
  if (typeof control === 'object') pressed = control;
}

/** Android doesn't tell where its screen reader is: at the control that was pressed last. */
export const getReaderPlace = () => pressed;

export function returnReader(place: ReaderPlace) {
  // Until the next frame Android still hides what was covered.
  requestAnimationFrame(() => {
    if (place.isConnected) AccessibilityInfo.sendAccessibilityEvent(place, 'focus');
  });
}

/** Moves the screen reader to the first text of a view, unless a field there has the keyboard. */
export async function moveReaderInto(view: ReaderPlace) {
  if (!(await AccessibilityInfo.isScreenReaderEnabled())) return;
  const field = TextInput.State.currentlyFocusedInput();
  if (!field || !view.contains(field)) returnReader(findText(view));
}

/** The screen reader can't stop at a view that only holds others. */
function findText(view: ReaderPlace): ReaderPlace {
  if (view.tagName === 'RN:Paragraph') return view;
  const inner = Array.from(view.children).find(({ textContent }) => textContent);
  return inner ? findText(inner as ReaderPlace) : view;
}
