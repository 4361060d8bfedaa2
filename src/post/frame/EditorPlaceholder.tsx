/*
 * Stands in for an editor that has no content to show yet, with the same header and way back. An
 * error decides the body: with one there is a banner that can offer a retry, without one the
 * skeleton.
 */
import { StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { HelpTopic } from '@/ui/help/helpBeacons';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { useAppTheme } from '@/ui/ThemeProvider';
import { EditorSkeleton } from './EditorSkeleton';

type Props = {
  title: string;
  groupId?: string;
  onBack: () => void;
  /**
   * Null and undefined both count as still loading.
   */
  error?: Error | null;
  onRetry?: () => void;
  topic?: HelpTopic;
};

/** An editor while what it edits is being loaded, or could not be. */
export function EditorPlaceholder({ title, groupId, onBack, error, onRetry, topic }: Props) {
  const { colors } = useAppTheme();
  // The device's back action gets the same handler as the header's button.
  useBackPress(onBack);
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg }]}>
      <ScreenHeader title={title} groupId={groupId} topic={topic} onBack={onBack} />
      {error ? (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={onRetry} />
      ) : (
        <EditorSkeleton />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
