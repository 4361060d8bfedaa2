import type { AlertButton, AlertOptions } from './alert.ts';

export type { AlertButton, AlertOptions };

const css = `
dialog.razude-alert { color-scheme: light dark; border: 0; border-radius: 20px; padding: 22px 22px 12px;
  width: min(320px, calc(100vw - 64px)); font: 15px/1.4 system-ui, sans-serif;
  color: light-dark(#1d1b20, #e6e0e9); background: light-dark(#fff, #2b2930); }
dialog.razude-alert::backdrop { background: rgba(0, 0, 0, 0.5); }
dialog.razude-alert h2 { margin: 0 0 10px; font-size: 18px; font-weight: 600; }
dialog.razude-alert p { margin: 0; white-space: pre-wrap; max-height: 50vh; overflow: auto;
  overflow-wrap: anywhere; }
dialog.razude-alert div { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 4px; margin-top: 14px; }
dialog.razude-alert button { border: 0; border-radius: 18px; padding: 10px 12px; background: none;
  font: inherit; font-weight: 600; color: light-dark(#0b57d0, #a8c7fa); cursor: pointer; }
dialog.razude-alert button.destructive { color: light-dark(#b3261e, #f2b8b5); }
`;

function installStyle() {
  if (document.getElementById('razude-alert')) return;
  const style = document.createElement('style');
  style.id = 'razude-alert';
  style.textContent = css;
  document.head.append(style);
}

/** Dismisses the question with this title and message. */
const open = new Map<string, () => void>();

export function showAlert(
  title: string,
  message?: string,
  buttons: AlertButton[] = [{ text: 'OK' }],
  options: AlertOptions = {},
) {
  installStyle();
  const content = JSON.stringify([title, message]);
  open.get(content)?.();
  const dialog = document.createElement('dialog');
  dialog.className = 'razude-alert';
  dialog.setAttribute('role', 'alertdialog');
  dialog.setAttribute('aria-label', title);

  const close = (then?: () => void) => {
    window.removeEventListener('keydown', onKey, true);
    if (open.get(content) === dismiss) open.delete(content);
    dialog.close();
    dialog.remove();
    then?.();
  };
  const dismiss = () => {
    if (options.cancelable) close(options.onDismiss);
  };
  // As on a phone, the back button (Escape) reaches no screen below, even when the dialog can't be dismissed.
  const onKey = (event: KeyboardEvent) => {
    const isTopmost = [...document.querySelectorAll('dialog.razude-alert')].at(-1) === dialog;
    if (event.key !== 'Escape' || !isTopmost) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    dismiss();
  };

  const heading = document.createElement('h2');
  heading.textContent = title;
  dialog.append(heading);
  if (message) {
    const text = document.createElement('p');
    text.textContent = message;
    dialog.append(text);
  }
  const row = document.createElement('div');
  for (const { text = 'OK', style, onPress } of buttons) {
    const button = document.createElement('button');
    button.type = 'button';
    button.textContent = text;
    button.className = style ?? 'default';
    button.onclick = () => close(onPress);
    row.append(button);
  }
  dialog.append(row);
  // The touch that has opened the dialog may end on it as a click.
  let isTouched = false;
  dialog.onpointerdown = () => {
    isTouched = true;
  };
  dialog.onclick = (event) => {
    if (event.target !== dialog || !isTouched) return;
    const box = dialog.getBoundingClientRect();
    const isInside =
      event.clientX >= box.left &&
      event.clientX <= box.right &&
      event.clientY >= box.top &&
      event.clientY <= box.bottom;
    if (!isInside) dismiss();
  };

  document.body.append(dialog);
  window.addEventListener('keydown', onKey, true);
  dialog.showModal();
  open.set(content, dismiss);
}
