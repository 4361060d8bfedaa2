import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';

type Props = {
  /** What the service says about the conflict; null while there is none. */
  title: string | null;
  busy: boolean;
  onKeep: () => void;
  onView: () => void;
  onCancel: () => void;
};

/** Asks which version to keep after a save that met a newer version of the post. */
export function GarageConflictSheet({ title, busy, onKeep, onView, onCancel }: Props) {
  return (
    <ValueSheet value={title} onClose={onCancel} dismissible={!busy}>
      {(heading) => (
        <View style={styles.buttons}>
          <AppText variant="heading" accessibilityRole="header" style={styles.title}>
            {heading}
          </AppText>
          <AppButton title="Оставить мои правки" disabled={busy} onPress={onKeep} />
          <AppButton
            title="Посмотреть новую версию"
            variant="secondary"
            disabled={busy}
            onPress={onView}
          />
          <AppButton title="Отмена" variant="secondary" disabled={busy} onPress={onCancel} />
        </View>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  buttons: { gap: Spacing.sm },
  title: { lineHeight: 22, marginBottom: Spacing.sm },
});
