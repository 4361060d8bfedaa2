import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { coveredStyle } from '@/platform/screen/coveredStyle';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';

type Props = PropsWithChildren<{ isCovered: boolean; style: StyleProp<ViewStyle> }>;

/** Wraps screens that stay mounted while an overlay covers them: then they are hidden and get no back press. */
export function UnderLayer({ isCovered, style, children }: Props) {
  return (
    // Android would move everything in a collapsable view to a new one, each time that it is covered.
    <View aria-hidden={isCovered} collapsable={false} style={[style, isCovered && coveredStyle]}>
      <BackHandlerScope active={!isCovered}>{children}</BackHandlerScope>
    </View>
  );
}
