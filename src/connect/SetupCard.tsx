import LogIn from 'lucide-react-native/icons/log-in';
import { StyleSheet, Text, View } from 'react-native';
import { setupCardCopy } from '@/core/connection/setupCardCopy';
import { setupStatus } from '@/core/connection/setupStatus';
import { useSettings } from '@/core/settings/settings';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

/** Leads a new account to the next step before anything can be published. */
export function SetupCard() {
  const { colors } = useAppTheme();
  const { data: settings } = useSettings({ snapshot: true });
  const { openOverlay } = useNavigationActions();
  if (!settings) return null;

  const status = setupStatus(settings);
  if (status.personalKeyBroken) Object.assign(status, { step: 'personal_key', doneCount: 0 });
  const { step, doneCount } = status;
  const copy = setupCardCopy(status);
  // A missing community key stands in the way of no post.
  if (!copy || step === 'done' || step === 'community_key') return null;

  return (
    <View style={[styles.card, { backgroundColor: colors.g1, borderColor: colors.border }]}>
      <View style={styles.head}>
        <LogIn size={IconSize.sm} strokeWidth={IconStroke} color={colors.accent} />
        <Text accessibilityRole="header" style={[styles.title, { color: colors.text }]}>
          {copy.title}
        </Text>
        <Text style={[styles.count, { color: colors.sub }]}>{`шаг ${doneCount + 1} из 3`}</Text>
      </View>
      <Text style={[styles.line, { color: colors.sub }]}>{copy.line}</Text>
      <AppButton title={copy.button} onPress={() => openOverlay('setup', { step })} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.md,
    padding: Spacing.lg,
    borderRadius: Radius.card,
    borderWidth: StyleSheet.hairlineWidth,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { flex: 1, fontSize: FontSize.lg, fontFamily: FontFamily.semibold },
  count: { fontSize: FontSize.sm },
  line: { fontSize: FontSize.body, lineHeight: 20 },
});
