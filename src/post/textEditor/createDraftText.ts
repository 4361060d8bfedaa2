type Change = string | ((latest: string) => string);

/** The text of an open editor, kept outside React state, so that a key press renders only the text field. */
export type DraftText = {
  /** For event handlers and effects; for rendering use `useDraftTextValue`. */
  read: () => string;
  /** For changes by the user: typing, tools, templates. */
  edit: (change: Change) => void;
  /** For changes by the app: a stored post, a restored draft. */
  load: (change: Change) => void;
  subscribe: (listener: () => void) => () => void;
};

export type DraftTextListener = (text: string, isEdit: boolean) => void;

export function createDraftText(initial: string, onChange: DraftTextListener): DraftText {
  let text = initial;
  const listeners = new Set<() => void>();

  function change(next: Change, isEdit: boolean) {
    const changed = typeof next === 'function' ? next(text) : next;
    if (changed === text) return;
    text = changed;
    onChange(text, isEdit);
    for (const listener of [...listeners]) listener();
  }

  return {
    read: () => text,
    edit: (next) => change(next, true),
    load: (next) => change(next, false),
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
