let listeners: { ask: () => boolean }[] = [];

/** The Escape key is the back button; like a phone, a press that nobody handles leaves the app. */
function onKey(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  const isHandled = [...listeners].reverse().some((entry) => entry.ask());
  // The browser would close a dialog that the press has just opened.
  if (isHandled) event.preventDefault();
  else globalThis.location.assign('about:blank');
}

export function onHardwareBack(listener: () => boolean): () => void {
  const entry = { ask: listener };
  // On the way down: text fields keep their keys from rising.
  if (listeners.length === 0) document.addEventListener('keydown', onKey, true);
  listeners = [...listeners, entry];
  return () => {
    listeners = listeners.filter((other) => other !== entry);
    if (listeners.length === 0) document.removeEventListener('keydown', onKey, true);
  };
}
