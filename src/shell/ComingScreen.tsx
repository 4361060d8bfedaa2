import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { Spacing } from '@/ui/tokens';

type Props = { title: string; onBack?: () => void };

/** Placeholder for a screen that doesn't exist yet. */
export function ComingScreen({ title, onBack }: Props) {
  const { top } = useScreenInsets();
  useBackPress(onBack);

  return (
    <View style={styles.screen}>
      {onBack && (
        <AppPress onPress={onBack} accessibilityLabel="Назад" style={[styles.back, { top }]}>
          <AppIcon icon={ArrowLeft} size="md" tone="text" />
        </AppPress>
      )}
      <AppText variant="title" accessibilityRole="header" style={styles.title}>
        {title}
      </AppText>
      <AppText tone="sub" style={styles.note}>
        Этот экран ещё в работе
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: Spacing.lg },
  back: { position: 'absolute', left: 0, padding: Spacing.lg },
  title: { textAlign: 'center' },
  note: { marginTop: Spacing.sm },
});
