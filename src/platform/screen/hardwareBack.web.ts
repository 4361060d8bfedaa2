let listeners: { ask: () => boolean }[] = [];

/** Escape is the back button. As on a phone, a press that no listener handles leaves the app. */
function onKey(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  const isHandled = [...listeners].reverse().some((entry) => entry.ask());
  // Otherwise the browser would close a dialog that this press has just opened.
  if (isHandled) event.preventDefault();
  else globalThis.location.assign('about:blank');
}

export function onHardwareBack(listener: () => boolean): () => void {
  const entry = { ask: listener };
  // In the capture phase, because text fields stop the propagation of keys.
  if (listeners.length === 0) document.addEventListener('keydown', onKey, true);
  listeners = [...listeners, entry];
  return () => {
    listeners = listeners.filter((other) => other !== entry);
    if (listeners.length === 0) document.removeEventListener('keydown', onKey, true);
  };
}
