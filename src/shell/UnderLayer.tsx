import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { outOfSight } from '@/platform/outOfSight';

type Props = PropsWithChildren<{ isCovered: boolean; style: StyleProp<ViewStyle> }>;

/** Stays mounted but can't be read while another layer covers it. */
export function UnderLayer({ isCovered, style, children }: Props) {
  return (
    <View aria-hidden={isCovered} style={[style, isCovered && outOfSight]}>
      {children}
    </View>
  );
}
