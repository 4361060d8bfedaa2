import { type ComponentRef, createContext } from 'react';
import type { View } from 'react-native';

export type FieldView = ComponentRef<typeof View>;

/** Scrolls the page until the given field stands at its top; outside a page that scrolls it does nothing. */
export const SettingsFieldScrollContext = createContext<(field: FieldView) => void>(() => {});
