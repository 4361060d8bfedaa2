import { useLayoutEffect, useRef, useState } from 'react';
import { createDraftText, type DraftText } from './createDraftText';

/**
 * The text of an editor screen. `onChange` is called with the initial text and after every change. To render
 * something that depends on the text, use `useDraftTextValue`.
 */
export function useGarageDraftText(initial: string, onChange?: (text: string) => void): DraftText {
  const latestOnChange = useRef(onChange);
  useLayoutEffect(() => {
    latestOnChange.current = onChange;
  });
  const [text] = useState(() =>
    createDraftText(initial, (changed) => latestOnChange.current?.(changed)),
  );
  useLayoutEffect(() => latestOnChange.current?.(text.read()), [text]);
  return text;
}
