import { useSyncExternalStore } from 'react';
import type { DraftText } from './createDraftText';

const whole = (text: string) => text;

/** Renders the caller only when the selected value changes, such as `(text) => text.trim() !== ''`. */
export function useDraftTextValue(text: DraftText): string;
export function useDraftTextValue<Value extends string | number | boolean>(
  text: DraftText,
  select: (text: string) => Value,
): Value;
export function useDraftTextValue(text: DraftText, select: (text: string) => unknown = whole) {
  return useSyncExternalStore(text.subscribe, () => select(text.read()));
}
