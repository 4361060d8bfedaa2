import type { ViewStyle } from 'react-native';

/** Keeps it from the keyboard too, and from tests that look for what a user sees. */
export const outOfSight = { visibility: 'hidden' } as ViewStyle;
