import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

/** Keeps screens clear of the notch and the navigation buttons, which are at the sides of a phone in landscape. */
export function SideMargins({ children }: PropsWithChildren) {
  const { left, right } = useSafeAreaInsets();
  return <View style={{ flex: 1, marginLeft: left, marginRight: right }}>{children}</View>;
}
