import { AccessibilityInfo, type HostInstance, TextInput, type ViewProps } from 'react-native';

/** Where a screen reader can be: a control, followed by all that it is in. */
export type ReaderPlace = readonly HostInstance[];

let pressed: HostInstance | undefined;

export function notePress(control: HostInstance | number) {
  if (typeof control === 'object') pressed = control;
}

/** Android doesn't tell where in a view its screen reader is: at the control that was pressed last. */
export function getReaderPlace(view?: HostInstance): ReaderPlace {
  const place = [];
  for (let at = pressed; at; at = at.parentElement as typeof pressed) {
    place.push(at);
    if (at === view) return place;
  }
  return view ? [view] : place;
}

/** Moves the screen reader back or, if the control is out of sight, to the beginning of what is there instead. */
export function returnReader(place: ReaderPlace) {
  // Until the next frame Android still hides what was covered.
  requestAnimationFrame(() => {
    const inSight = place.slice(place.findLastIndex(isHidden) + 1);
    const left = inSight.find(
      (view) => view.isConnected && (view === place[0] || view.textContent),
    );
    if (left) void moveReaderInto(left);
  });
}

/** Moves the screen reader to the first text or control of a view, unless a field there has the keyboard. */
export async function moveReaderInto(view: HostInstance) {
  if (!(await AccessibilityInfo.isScreenReaderEnabled())) return;
  const field = TextInput.State.currentlyFocusedInput();
  if (field && view.contains(field)) return;
  AccessibilityInfo.sendAccessibilityEvent(findStop(view), 'focus');
}

/** The screen reader stops neither at a view that only holds others nor at the text in a button. */
function findStop(view: HostInstance): HostInstance {
  if (view.tagName.endsWith('Paragraph') || getProps(view)?.accessible) return view;
  const inner = (Array.from(view.children) as HostInstance[]).find(
    (child) => child.textContent && !isHidden(child),
  );
  return inner ? findStop(inner) : view;
}

const isHidden = (view: HostInstance) =>
  getProps(view)?.importantForAccessibility === 'no-hide-descendants';

type Private = {
  __internalInstanceHandle?: { stateNode?: { canonical?: { currentProps?: ViewProps } } };
};

/** React Native has no public way to read them. */
const getProps = (view: HostInstance) =>
  (view as unknown as Private).__internalInstanceHandle?.stateNode?.canonical?.currentProps;
