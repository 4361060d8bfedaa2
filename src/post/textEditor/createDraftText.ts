type Change = string | ((latest: string) => string);

/** The text of an open editor, kept outside React state, so that a key press renders only the text field. */
export type DraftText = {
  /** For event handlers and effects; for rendering use `useDraftTextValue`. */
  read: () => string;
  edit: (change: Change) => void;
  subscribe: (listener: () => void) => () => void;
};

export function createDraftText(initial: string, onChange?: (text: string) => void): DraftText {
  let text = initial;
  const listeners = new Set<() => void>();

  return {
    read: () => text,
    edit(change) {
      const changed = typeof change === 'function' ? change(text) : change;
      if (changed === text) return;
      text = changed;
      onChange?.(text);
      for (const listener of [...listeners]) listener();
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
