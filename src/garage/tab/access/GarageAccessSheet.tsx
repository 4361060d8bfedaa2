import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { Spacing } from '@/ui/tokens';
import type { GarageAccessNotice } from './useSharedGarageNotices';

type Props = {
  notice: GarageAccessNotice | null;
  onClose: () => void;
  onCopy: () => void;
};

const ENDED = 'Доступ к группе закрыт';
const copyTexts = {
  running: `${ENDED}. Ваш текст сохранён ниже`,
  done: `${ENDED}. Ваш текст скопирован — вставьте его, куда нужно`,
  failed: `${ENDED}. Не удалось скопировать ваш текст`,
};

/** Tells that a team's garage is closed for the user, and gives him back what he was writing there. */
export function GarageAccessSheet({ notice, onClose, onCopy }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const isOpen = notice !== null;
  useEffect(() => {
    if (isOpen) sheet.current?.present();
    else sheet.current?.dismiss();
  }, [isOpen]);

  // While the sheet closes it goes on showing what it said.
  const [shown, setShown] = useState(notice);
  if (notice && notice !== shown) setShown(notice);
  const copy = shown?.copy;
  return (
    <AppBottomSheet ref={sheet} snapPoints={['45%', '80%']} onDismiss={onClose}>
      <View style={styles.parts}>
        <AppText variant="heading" accessibilityRole="header" aria-live="polite">
          {copy ? copyTexts[copy] : ENDED}
        </AppText>
        {copy && copy !== 'done' && (
          <>
            <AppText selectable>{shown?.ownText}</AppText>
            <AppButton title="Скопировать" onPress={onCopy} />
          </>
        )}
        <AppButton title="Понятно" variant="secondary" onPress={onClose} />
      </View>
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({ parts: { gap: Spacing.lg } });
