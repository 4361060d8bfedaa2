import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { useFontScale } from '@/platform/screen/fontScale';
import { pasteInto } from '@/ui/format/pasteInto';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { ButtonPair } from '@/ui/kit/ButtonPair';
import { Spacing } from '@/ui/tokens';
import type { MediaUploads } from './createMediaUploads';

type Props = { uploads: MediaUploads; address: string };

/** Adds a photo by its URL. */
export function MediaUrlForm({ uploads, address }: Props) {
  const letters = useFontScale();
  const setAddress = (next?: string) =>
    uploads.dispatch({ type: 'typed', forms: { address: next } });

  function add() {
    if (address.trim()) uploads.addAddress();
    else toast.error('Введите URL изображения');
  }

  return (
    <View style={styles.form}>
      <View style={styles.row}>
        <AppInput
          value={address}
          onChangeText={setAddress}
          placeholder="https://example.com/photo.jpg"
          accessibilityLabel="URL изображения"
          inputMode="url"
          returnKeyType="done"
          onSubmitEditing={add}
          autoFocus
          style={[styles.field, { flexBasis: 160 * letters }]}
        />
        <AppButton
          title="Вставить"
          variant="secondary"
          fullWidth={false}
          onPress={() => void pasteInto(setAddress)}
        />
      </View>
      <ButtonPair>
        <AppButton title="Добавить" onPress={add} />
        <AppButton title="Отмена" variant="secondary" onPress={() => setAddress()} />
      </ButtonPair>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.sm },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  field: { flexGrow: 1, minWidth: 0, maxWidth: '100%' },
});
