/*
 * Asks the user what to do about a save conflict, with the title as the only switch: a text opens
 * the sheet, null closes it. The three buttons only report the choice, so the sheet goes away when
 * the parent clears the title. Closing it by hand counts as cancelling.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  /** What the service says about the conflict; null while there is none. */
  title: string | null;
  /**
   * Locks the three buttons and keeps the sheet from being dismissed by hand.
   */
  busy: boolean;
  onKeep: () => void;
  onView: () => void;
  onCancel: () => void;
};

/** The choice after a save that met a newer version of the post. */
export function GarageConflictSheet({ title, busy, onKeep, onView, onCancel }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const isShown = title !== null;
  // Depends on isShown alone, so a changed title updates the text without presenting the sheet
  // again. The handle is kept in a variable because the ref may already be empty when the cleanup
  // runs on unmount.
  useEffect(() => {
    if (!isShown) return;
    const opened = sheet.current;
    opened?.present();
    return () => opened?.dismiss();
  }, [isShown]);

  // Stays readable while the sheet slides away.
  const [lastTitle, setLastTitle] = useState(title);
  if (isShown && title !== lastTitle) setLastTitle(title);

  return (
    <AppBottomSheet
      ref={sheet}
      snapPoints={['50%', '80%']}
      dismissible={!busy}
      onDismiss={() => {
        // Once the parent has cleared the title, the sheet closes through the cleanup above, and
        // reporting a cancel then would be wrong.
        if (isShown) onCancel();
      }}
    >
      <AppText variant="heading" accessibilityRole="header" style={styles.title}>
        {lastTitle}
      </AppText>
      <View style={styles.buttons}>
        <AppButton title="Оставить мои правки" disabled={busy} onPress={onKeep} />
        <AppButton
          title="Посмотреть новую версию"
          variant="secondary"
          disabled={busy}
          onPress={onView}
        />
        <AppButton title="Отмена" variant="secondary" disabled={busy} onPress={onCancel} />
      </View>
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  title: { lineHeight: 22, marginBottom: Spacing.lg },
  buttons: { gap: Spacing.sm },
});
