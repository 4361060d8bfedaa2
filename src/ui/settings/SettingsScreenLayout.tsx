import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import type { ReactElement, ReactNode } from 'react';
import {
  Pressable,
  type RefreshControlProps,
  ScrollView,
  StyleSheet,
  Text,
  View,
} from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { SettingsFieldScrollContext } from '@/ui/settings/SettingsFieldScrollContext';
import { useFieldScroll } from '@/ui/settings/useFieldScroll';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Spacing } from '@/ui/tokens';

type Props = {
  title: string;
  onBack: () => void;
  children: ReactNode;
  /** For pages with text fields: the page stays above the keyboard. */
  keyboard?: boolean;
  topic?: HelpTopic;
  /** Stays below the scrolling body, for example a save bar. */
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
        <Pressable
          onPress={onBack}
          hitSlop={8}
          accessibilityRole="button"
          accessibilityLabel="Назад"
          style={styles.back}
        >
          <ChevronLeft size={IconSize.md} strokeWidth={IconStroke} color={colors.accent} />
          <Text style={[styles.backText, { color: colors.accent }]}>Назад</Text>
        </Pressable>
        <View style={styles.titleLine}>
          <Text
            numberOfLines={1}
            accessibilityRole="header"
            style={[styles.title, { color: colors.text }]}
          >
            {title}
          </Text>
          {topic && <HelpBeacon topic={topic} size={IconSize.md} color={colors.accent} />}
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
  header: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.lg, paddingBottom: Spacing.md },
  back: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    marginLeft: -Spacing.xs,
    marginBottom: Spacing.md,
  },
  backText: { fontSize: FontSize.lg, fontWeight: '500' },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
  title: { flexShrink: 1, fontSize: FontSize.xxl, fontWeight: '700' },
  content: { paddingTop: Spacing.xs, paddingBottom: Spacing.xxxl },
});
