import type { SharedValue } from 'react-native-reanimated';

/** Nothing to do on a phone, whose screen readers skip what is marked hidden. */
export function usePageVisibility(
  _index: number,
  _width: number,
  _offset: SharedValue<number>,
): undefined {}
