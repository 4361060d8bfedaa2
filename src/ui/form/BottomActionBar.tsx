import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';

type Props = {
  children: ReactNode;
  secondaryActions?: ReactNode;
  /** Hides them, but keeps their room, so that the page above doesn't jump. */
  isSecondaryHidden?: boolean;
  footer?: ReactNode;
  /** Instead of the display's own one. */
  bottomInset?: number;
};

/** The large buttons at the bottom of an editor. */
export function BottomActionBar({
  children,
  secondaryActions,
  isSecondaryHidden = false,
  footer,
  bottomInset,
}: Props) {
  const { colors } = useAppTheme();
  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  // In landscape all buttons share one row, because height is scarce.
  const isOneRow = window.width > window.height;
  const paddingBottom = Math.max(bottomInset ?? insets.bottom, 12);
  return (
    <View
      style={[
        styles.bar,
        { backgroundColor: colors.bg, borderTopColor: colors.sep, paddingBottom },
      ]}
    >
      <View style={styles.row}>
        {children}
        {isOneRow && !isSecondaryHidden && secondaryActions}
      </View>
      {!isOneRow && secondaryActions ? (
        <View
          aria-hidden={isSecondaryHidden}
          style={[styles.row, isSecondaryHidden && styles.hidden]}
        >
          {secondaryActions}
        </View>
      ) : null}
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({
  hidden: { opacity: 0, pointerEvents: 'none' },
  bar: {
    width: '100%',
    borderTopWidth: 1,
    paddingHorizontal: Layout.horizontalPadding,
    paddingTop: Spacing.md,
    gap: Spacing.sm,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: Spacing.sm,
  },
});
