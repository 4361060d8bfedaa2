/*
 * Loads the calculator's data for the active community and shows the page, a skeleton or an error
 * under a fixed header. The user's choices live in `useReachInput` at this level, and the page
 * gets them along with the function that changes them.
 */
import { isCancel } from 'axios';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useReachCalculatorData } from '../model/useReachCalculatorData';
import { CalculatorPage } from './CalculatorPage';
import { useReachInput } from './useReachInput';

/** Plays the reach forecast through by hand, without a post, for the active community. */
export function ReachCalculatorScreen({ onBack }: { onBack: () => void }) {
  const { colors } = useAppTheme();
  const { activeGroupId } = useActiveGroup();
  const { data, error, refetch } = useReachCalculatorData(activeGroupId);
  // Called before the data is there, since a hook can't wait behind a condition; until then it
  // gets `undefined`.
  const input = useReachInput(activeGroupId, data?.auto_data);

  // Stays while loading, and also after a cancelled request, which isn't reported as an error.
  let content = <SettingsSkeleton />;
  // Data is checked first, so a failed refetch doesn't replace a page that is already filled in.
  if (data) content = <CalculatorPage data={data} {...input} />;
  else if (error && !isCancel(error)) {
    content = <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />;
  }
  return (
    <KeyboardScreen>
      <View style={[styles.screen, { backgroundColor: colors.bg }]}>
        <ScreenHeader
          title="Калькулятор охвата"
          groupId={activeGroupId ?? undefined}
          onBack={onBack}
        />
        {content}
      </View>
    </KeyboardScreen>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
