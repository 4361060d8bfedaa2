import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { coveredStyle } from '@/platform/screen/coveredStyle';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';

type Props = PropsWithChildren<{ isCovered: boolean; style: StyleProp<ViewStyle> }>;

/** Stays mounted, but can't be read and hears no back press while another layer covers it. */
export function UnderLayer({ isCovered, style, children }: Props) {
  return (
    <View aria-hidden={isCovered} style={[style, isCovered && coveredStyle]}>
      <BackHandlerScope active={!isCovered}>{children}</BackHandlerScope>
    </View>
  );
}
