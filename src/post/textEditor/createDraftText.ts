type Change = string | ((latest: string) => string);

/** The text of an open editor. It lives outside the screens, so that a key press draws only the field. */
export type DraftText = {
  /** The text at this moment, for handlers and effects; what is drawn reads `useDraftTextValue`. */
  read: () => string;
  /** For what the user does to the text: typing, tools, templates. */
  edit: (change: Change) => void;
  /** For what the screen puts there: a stored post, a restored draft. */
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
