import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import type { VkKeyMatch } from '@/core/shares/vkKeys';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/kit/AppBottomSheet';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { FontFamily, Spacing } from '@/ui/tokens';
import { maskKey } from './maskKey';

type Props = {
  ref: Ref<BottomSheetHandle>;
  match: VkKeyMatch | null;
  onInsert: (match: VkKeyMatch) => void;
  onNotNow: () => void;
  onDismiss: () => void;
};

/** Offers a key that came from another app. */
export function KeyFoundSheet({ ref, match, onInsert, onNotNow, onDismiss }: Props) {
  return (
    <AppBottomSheet ref={ref} snapPoints={['38%']} onDismiss={onDismiss}>
      {match && (
        <View style={styles.offer}>
          <AppText variant="heading" accessibilityRole="header">
            Вы скопировали ключ сообщества
          </AppText>
          <AppText variant="row" style={styles.key}>
            {maskKey(match.key)}
          </AppText>
          <AppText>Вставить его в Razude? Ключ проверится перед сохранением.</AppText>
          <AppButton title="Вставить" onPress={() => onInsert(match)} />
          <AppButton title="Не сейчас" variant="secondary" onPress={onNotNow} />
        </View>
      )}
    </AppBottomSheet>
  );
}

const styles = StyleSheet.create({
  offer: { gap: Spacing.md },
  key: { fontFamily: FontFamily.mono },
});
