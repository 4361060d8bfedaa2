import LogIn from 'lucide-react-native/icons/log-in';
import { StyleSheet, View } from 'react-native';
import { setupCardCopy } from '@/core/connection/setupCardCopy';
import { setupStatus } from '@/core/connection/setupStatus';
import { useSettings } from '@/core/settings/settings';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { AppButton } from '@/ui/kit/AppButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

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
        <AppIcon icon={LogIn} tone="accent" />
        <AppText variant="row" weight="semibold" accessibilityRole="header" style={styles.title}>
          {copy.title}
        </AppText>
        <AppText variant="note" tone="sub">{`шаг ${doneCount + 1} из 3`}</AppText>
      </View>
      <AppText tone="sub" style={styles.line}>
        {copy.line}
      </AppText>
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
  title: { flex: 1 },
  line: { lineHeight: 20 },
});
