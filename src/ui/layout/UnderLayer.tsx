import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { coveredStyle } from '@/platform/screen/coveredStyle';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';

type Props = PropsWithChildren<{ isCovered: boolean; style: StyleProp<ViewStyle> }>;

/** Wraps screens that stay mounted while an overlay covers them: then they are hidden and get no back press. */
export function UnderLayer({ isCovered, style, children }: Props) {
  return (
    <View aria-hidden={isCovered} style={[style, isCovered && coveredStyle]}>
      <BackHandlerScope active={!isCovered}>{children}</BackHandlerScope>
    </View>
  );
}
