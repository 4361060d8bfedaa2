import type { ComponentRef } from 'react';
import type { TextInput } from 'react-native';

/** Moves the caret of a text field, or selects a part of its text, without focusing it. */
export function setCaret(field: ComponentRef<typeof TextInput>, start: number, end = start) {
  field.setSelection(start, end);
}
