import type { ReactElement, ReactNode } from 'react';
import { type RefreshControlProps, ScrollView, StyleSheet, View } from 'react-native';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useFieldScroll } from '@/ui/settings/useFieldScroll';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { SettingsFieldScrollContext } from './useFieldScroll';

type Props = {
  title: string;
  onBack: () => void;
  children: ReactNode;
  /** For pages with text fields: keeps the page above the keyboard. */
  keyboard?: boolean;
  topic?: HelpTopic;
  /** Fixed below the scrolling content, such as a `StickySaveBar`. */
  footer?: ReactNode;
  refreshControl?: ReactElement<RefreshControlProps>;
};

export function SettingsScreenLayout({
  title,
  onBack,
  children,
  keyboard = false,
  topic,
  footer,
  refreshControl,
}: Props) {
  const { colors } = useAppTheme();
  const { bottom } = useScreenInsets();
  const { scrollRef, contentRef, scrollToField, onContentSizeChange } = useFieldScroll();

  const page = (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <ScreenHeader title={title} topic={topic} onBack={onBack} />
      <ScrollView
        ref={scrollRef}
        style={styles.fill}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        refreshControl={refreshControl}
        onContentSizeChange={onContentSizeChange}
      >
        <View
          ref={contentRef}
          collapsable={false}
          // Also above a footer, which may draw nothing, such as `StickySaveBar` while nothing is changed.
          style={[styles.content, { paddingBottom: Spacing.xxxl + bottom }]}
        >
          {children}
        </View>
      </ScrollView>
      {footer}
    </View>
  );

  return (
    <SettingsFieldScrollContext value={scrollToField}>
      {keyboard ? <KeyboardScreen>{page}</KeyboardScreen> : page}
    </SettingsFieldScrollContext>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { paddingTop: Spacing.xs },
});
