import { useLayoutEffect, useRef, useState } from 'react';
import { createDraftText, type DraftText, type DraftTextListener } from './createDraftText';

/**
 * The text of an editor screen. `onChange` is called with the initial text and after every change. To render
 * something that depends on the text, use `useDraftTextValue`.
 */
export function useGarageDraftText(initial: string, onChange?: DraftTextListener): DraftText {
  const latestOnChange = useRef(onChange);
  useLayoutEffect(() => {
    latestOnChange.current = onChange;
  });
  const [text] = useState(() =>
    createDraftText(initial, (...change) => latestOnChange.current?.(...change)),
  );
  useLayoutEffect(() => latestOnChange.current?.(text.read(), false), [text]);
  return text;
}
