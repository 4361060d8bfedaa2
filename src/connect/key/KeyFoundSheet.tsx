/*
 * Offers a found key in a sheet, where the user inserts it or puts it off. `match` goes into
 * `ValueSheet`, which hands it back as `found`, and the content works on that value instead of the
 * prop that may be null.
 */
import { StyleSheet, View } from 'react-native';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { FontFamily, Spacing } from '@/ui/tokens';
import { maskKey } from './maskKey';

type Props = {
  match: VkKeyMatch | null;
  onInsert: (match: VkKeyMatch) => void;
  onClose: () => void;
};

/** Offers to insert a community key that was shared from another app. */
export function KeyFoundSheet({ match, onInsert, onClose }: Props) {
  // The mask is for the screen only; `onInsert` receives the match with the full key. Inserting
  // doesn't call `onClose`, so the parent has to clear `match` in its own handler.
  return (
    <ValueSheet value={match} onClose={onClose}>
      {(found) => (
        <View style={styles.offer}>
          <AppText variant="heading" accessibilityRole="header">
            Вы скопировали ключ сообщества
          </AppText>
          <AppText variant="row" style={styles.key}>
            {maskKey(found.key)}
          </AppText>
          <AppText>Вставить его в Razude? Ключ проверится перед сохранением.</AppText>
          <AppButton title="Вставить" onPress={() => onInsert(found)} />
          <AppButton title="Не сейчас" variant="secondary" onPress={onClose} />
        </View>
      )}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  offer: { gap: Spacing.md },
  key: { fontFamily: FontFamily.mono },
});
