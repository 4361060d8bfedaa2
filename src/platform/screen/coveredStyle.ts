import type { ViewStyle } from 'react-native';

/** The style of a screen under an overlay. A phone needs none: its screen reader skips what is `aria-hidden`. */
export const coveredStyle: ViewStyle = {};

/** The style of a screen that can still be seen behind a sheet. */
export const behindSheetStyle: ViewStyle = {};
