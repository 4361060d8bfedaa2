import { useLayoutEffect, useRef, useState } from 'react';
import { createDraftText, type DraftText, type DraftTextListener } from './createDraftText';

/**
 * The text of an editor screen. `onChange` hears of the first text and of every change, at once;
 * to draw something that depends on the text, read it with `useDraftTextValue`.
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
