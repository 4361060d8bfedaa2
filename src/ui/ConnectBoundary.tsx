/*
 * Guards content that needs a VK connection: it renders the children if nothing is missing, and
 * otherwise a card that leads to the setup. The settings decide both which step is missing and
 * what the card says. Its button opens the setup overlay at that step. The card stands in a
 * settings frame with a back button or, without `onBack`, alone in the middle of a scroll view.
 */
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { missingConnection } from '@/core/connection/missingConnection';
import { setupCardCopy } from '@/core/connection/setupCardCopy';
import { setupStatus } from '@/core/connection/setupStatus';
import { useSettings } from '@/core/settings/settings';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Spacing } from '@/ui/tokens';

type Props = PropsWithChildren<{
  /** With `onBack`, the frame that the card stands in. */
  title?: string;
  onBack?: () => void;
}>;

/** Shows its children, or the way to the VK connection that they can't work without. */
export function ConnectBoundary({ children, title = '', onBack }: Props) {
  const { colors } = useAppTheme();
  const insets = useScreenInsets();
  const { openOverlay } = useNavigationActions();
  const { data: settings } = useSettings();
  // The step serves twice: as the sign that something is missing and as the place where the setup
  // overlay opens.
  const step = missingConnection(settings);
  const copy = settings && step && setupCardCopy(setupStatus(settings));
  // Until the settings have loaded there is no copy either, so the children are shown meanwhile
  // and must cope with that state.
  if (!copy) return children;

  const card = (
    <View style={styles.card}>
      <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
        {copy.title}
      </Text>
      <Text style={[styles.line, { color: colors.sub }]}>{copy.line}</Text>
      <AppButton title={copy.button} onPress={() => openOverlay('setup', { step })} />
    </View>
  );
  // The insets are applied by hand around the framed variant only; the centred one below leaves
  // them out.
  if (onBack) {
    return (
      <View style={[styles.fill, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
        <SettingsScreenLayout title={title} onBack={onBack}>
          {card}
        </SettingsScreenLayout>
      </View>
    );
  }
  return (
    <ScrollView style={{ backgroundColor: colors.bg }} contentContainerStyle={styles.centred}>
      {card}
    </ScrollView>
  );
}

/**
 * `flexGrow` in `centred` stretches the content to the height of the scroll view, which centres a
 * short card and still lets a tall one scroll.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  centred: { flexGrow: 1, justifyContent: 'center' },
  card: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.xl },
  title: { fontFamily: FontFamily.semibold, fontSize: FontSize.xxl, textAlign: 'center' },
  line: { fontFamily: FontFamily.regular, fontSize: FontSize.lg, textAlign: 'center' },
});
