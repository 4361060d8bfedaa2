import type { ReactElement, ReactNode } from 'react';
import { type RefreshControlProps, ScrollView, StyleSheet, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { useFieldScroll } from '@/ui/settings/useFieldScroll';
import { useAppTheme } from '@/ui/ThemeProvider';
import { IconSize, Spacing } from '@/ui/tokens';
import { SettingsFieldScrollContext } from './useFieldScroll';

type Props = {
  title: string;
  onBack: () => void;
  children: ReactNode;
  /** For pages with text fields: keeps the page above the keyboard. */
  keyboard?: boolean;
  topic?: HelpTopic;
  /** Fixed below the scrolling content, such as a `SaveBar`. */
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
  const { scrollRef, contentRef, scrollToField, onContentSizeChange } = useFieldScroll();

  const page = (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <View style={styles.header}>
        <BackButton onPress={onBack} />
        <View style={styles.titleLine}>
          <AppText
            variant="title"
            numberOfLines={3}
            accessibilityRole="header"
            style={styles.title}
          >
            {title}
          </AppText>
          {topic && <HelpBeacon topic={topic} size={IconSize.md} />}
        </View>
      </View>
      <ScrollView
        ref={scrollRef}
        style={styles.fill}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        refreshControl={refreshControl}
        onContentSizeChange={onContentSizeChange}
      >
        <View ref={contentRef} collapsable={false} style={styles.content}>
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
  header: {
    alignItems: 'flex-start',
    paddingHorizontal: Spacing.lg,
    paddingTop: Spacing.lg,
    paddingBottom: Spacing.md,
  },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs, maxWidth: '100%' },
  title: { flexShrink: 1 },
  content: { paddingTop: Spacing.xs, paddingBottom: Spacing.xxxl },
});
