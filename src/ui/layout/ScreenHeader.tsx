import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onBack: () => void;
  /** Buttons at its end. */
  children?: ReactNode;
};

/** The top of a page that lies over another: the way back, its name, its tools. */
export function ScreenHeader({ title, onBack, children }: Props) {
  const { top } = useScreenInsets();
  return (
    <View style={[styles.bar, { paddingTop: top }]}>
      <BackButton onPress={onBack} />
      <AppText variant="heading" accessibilityRole="header" numberOfLines={1} style={styles.title}>
        {title}
      </AppText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    columnGap: Spacing.sm,
    minHeight: 48,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.sm,
  },
  title: { flex: 1 },
});
