import { createStore } from 'zustand';

type Change = string | ((latest: string) => string);

/** The text of an open editor, kept outside React state, so that a key press renders only the text field. */
export type DraftText = {
  /** For event handlers and effects; for rendering use `useDraftTextValue`. */
  read: () => string;
  edit: (change: Change) => void;
  subscribe: (listener: () => void) => () => void;
};

export function createDraftText(initial: string, onChange?: (text: string) => void): DraftText {
  const { getState, setState, subscribe } = createStore(() => initial);
  if (onChange) subscribe((text) => onChange(text));
  return { read: getState, edit: (change) => setState(change), subscribe };
}
