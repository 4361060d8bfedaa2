import type { ViewStyle } from 'react-native';

/** For what lies under something else: a phone's screen reader skips what is marked hidden. */
export const outOfSight: ViewStyle = {};
