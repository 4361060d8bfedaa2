import type { FlashListRef } from '@shopify/flash-list';
import { type RefObject, useEffect, useRef } from 'react';

/** Scrolls the list to its top when `value`, such as a search query, changes. */
export function useListTopOnQueryChange<Row>(
  list: RefObject<Pick<FlashListRef<Row>, 'scrollToOffset'> | null>,
  value: string,
) {
  const shown = useRef(value);
  useEffect(() => {
    if (shown.current === value) return;
    shown.current = value;
    const frame = requestAnimationFrame(() => {
      list.current?.scrollToOffset({ offset: 0, animated: false });
    });
    return () => cancelAnimationFrame(frame);
  }, [list, value]);
}
