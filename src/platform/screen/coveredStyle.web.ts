import type { ViewStyle } from 'react-native';

/** Hidden, so that neither the Tab key nor tests reach the screen under an overlay. */
export const coveredStyle = { visibility: 'hidden' } as ViewStyle;

export const behindSheetStyle = { interactivity: 'inert' } as ViewStyle;
