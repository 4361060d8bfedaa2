import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { StatusBadge } from '../card/StatusBadge';

type Props = {
  title?: string;
  /** The community that it is written for, where no line of the column says so. */
  groupId?: string;
  /** Of a post that is known by it rather than by a title. */
  status?: ComponentProps<typeof StatusBadge>;
  onBack: () => void;
  /** Buttons at the end of the header. */
  tools?: ReactNode;
  /** What can be done with the post, below the column. */
  bar?: ReactNode;
  /** How much of the column the keyboard and what stands on it hide. */
  bottomOffset?: number;
  /** Whatever opens over the whole screen. */
  layers?: ReactNode;
  /** The column: text, media, options. */
  children: ReactNode;
};

/** A screen on which a post is written. */
export function EditorFrame({ status, bar, layers, children, ...props }: Props) {
  const { colors } = useAppTheme();
  const { bottom } = useScreenInsets();
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ScreenHeader title={props.title} groupId={props.groupId} onBack={props.onBack}>
        {status && (
          <View style={styles.status}>
            <StatusBadge {...status} />
          </View>
        )}
        {props.tools}
      </ScreenHeader>
      <KeyboardAwareScrollView
        // The line being written stays above the keyboard, in a long text too.
        bottomOffset={props.bottomOffset ?? Spacing.xxxl}
        keyboardShouldPersistTaps="handled"
        style={styles.screen}
        contentContainerStyle={[styles.column, { paddingBottom: Spacing.lg + bottom }]}
      >
        {children}
      </KeyboardAwareScrollView>
      {bar}
      {layers}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  status: { flexShrink: 1, marginRight: Spacing.sm },
  column: { gap: Spacing.md, padding: Layout.horizontalPadding, paddingTop: 0 },
});
