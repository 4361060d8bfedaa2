import LogIn from 'lucide-react-native/icons/log-in';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSettings } from '@/core/settings/settings';
import { setupCardCopy } from '@/core/vkSetup/setupCardCopy';
import { type SetupStatus, setupStatus } from '@/core/vkSetup/setupStatus';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** Leads a new account to the next setup step, as long as it can't publish anything. */
export function SetupCard({ style }: { style?: StyleProp<ViewStyle> }) {
  const { data: settings } = useSettings({ snapshot: true });
  const { openOverlay } = useNavigationActions();
  const letters = useFontScale();
  if (!settings) return null;

  const found = setupStatus(settings);
  const status: SetupStatus = found.personalKeyBroken
    ? { ...found, step: 'personal_key', doneCount: 0 }
    : found;
  const { step, doneCount } = status;
  const copy = setupCardCopy(status);
  // Posts can be published without a community key.
  if (!copy || step === 'done' || step === 'community_key') return null;

  return (
    <AppCard outline="border" style={style}>
      <View style={styles.head}>
        <AppIcon icon={LogIn} tone="accent" />
        <AppText
          variant="row"
          weight="semibold"
          accessibilityRole="header"
          style={[styles.title, { flexBasis: 100 * letters }]}
        >
          {copy.title}
        </AppText>
        <AppText
          variant="note"
          tone="sub"
          style={styles.count}
        >{`шаг ${doneCount + 1} из 3`}</AppText>
      </View>
      <AppText tone="sub" style={styles.line}>
        {copy.line}
      </AppText>
      <AppButton title={copy.button} onPress={() => openOverlay('setup', { step })} />
    </AppCard>
  );
}

const styles = StyleSheet.create({
  // With large letters on a small phone the count moves below the title.
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: Spacing.sm },
  title: { flexGrow: 1 },
  count: { marginLeft: 'auto' },
  line: { lineHeight: 20 },
});
