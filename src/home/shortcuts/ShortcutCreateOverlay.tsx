import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { AppText } from '@/ui/kit/AppText';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { ShortcutEditScreen } from './ShortcutEditScreen';
import { MAX_SHORTCUTS, useShortcutsList } from './shortcuts';

/** A new shortcut, if there is room for one. */
export function ShortcutCreateOverlay({ onBack }: { onBack: () => void }) {
  const { data, total, error, refetch } = useShortcutsList();
  // The form stays open even if another device adds the last possible shortcut meanwhile.
  const [isEditing, setIsEditing] = useState(false);
  if (data && total < MAX_SHORTCUTS && !isEditing) setIsEditing(true);
  if (isEditing) return <ShortcutEditScreen onBack={onBack} />;
  return <NoRoom {...{ isLoaded: Boolean(data), error, onBack }} onRetry={() => void refetch()} />;
}

type Props = {
  isLoaded: boolean;
  error: Error | null;
  onBack: () => void;
  onRetry: () => void;
};

function NoRoom({ isLoaded, error, onBack, onRetry }: Props) {
  const { ink } = useAppTheme();
  useBackPress(onBack);
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Новый ярлык" onBack={onBack} />
      {isLoaded ? (
        <AppText tone="sub" style={styles.text}>
          {`Можно добавить до ${MAX_SHORTCUTS} ярлыков.`}
        </AppText>
      ) : error ? (
        <ErrorBanner
          message={`Не удалось загрузить ярлыки. ${extractErrorMessage(error)}`}
          onRetry={onRetry}
        />
      ) : (
        <ActivityIndicator size="large" color={ink.accent} style={styles.text} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 }, text: { margin: Spacing.lg } });
