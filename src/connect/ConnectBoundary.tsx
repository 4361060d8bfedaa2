/*
 * Stands in front of content that needs VK: while the settings lack a connection step, a card
 * takes the place of the children, and its button opens the setup overlay at that step. Once no
 * step is missing, the children are rendered again.
 */
import type { PropsWithChildren } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { setupCardCopy } from '@/core/vkSetup/setupCardCopy';
import { missingConnection, setupStatus } from '@/core/vkSetup/setupStatus';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

type Props = PropsWithChildren<{
  /** For a screen with `onBack`: the title of the page around the card. */
  title?: string;
  onBack?: () => void;
}>;

/** Shows its children once VK is connected; until then, a card that leads to the missing setup step. */
export function ConnectBoundary({ children, title = '', onBack }: Props) {
  const { colors } = useAppTheme();
  const { openOverlay } = useNavigationActions();
  const { data: settings } = useSettings();
  const step = missingConnection(settings);
  // Settings that haven't loaded also leave this falsy, so the children are shown then, not the
  // card.
  const copy = settings && step && setupCardCopy(setupStatus(settings));
  // The children are not mounted behind the card, so their local state starts afresh when they
  // return.
  if (!copy) return children;

  const card = (
    <View style={styles.card}>
      <AppText variant="title" accessibilityRole="header" centred>
        {copy.title}
      </AppText>
      <AppText variant="row" tone="sub" centred>
        {copy.line}
      </AppText>
      <AppButton title={copy.button} onPress={() => openOverlay('setup', { step })} />
    </View>
  );
  // With `onBack` the card gets a page with a title and a way back; otherwise it fills the place
  // of the children by itself.
  if (onBack) {
    return (
      <SettingsScreenLayout title={title} onBack={onBack}>
        {card}
      </SettingsScreenLayout>
    );
  }
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      style={{ backgroundColor: colors.bg }}
      contentContainerStyle={styles.centred}
    >
      {card}
    </ScrollView>
  );
}

/**
 * `flexGrow` stretches the content to the height of the scroll view, which gives `justifyContent`
 * room to centre a short card, while a taller one can still scroll.
 */
const styles = StyleSheet.create({
  centred: { flexGrow: 1, justifyContent: 'center' },
  card: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.xl },
});
