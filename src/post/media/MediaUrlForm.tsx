import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { generateUuidv7 } from '@/records/stamps';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { pasteInto } from '@/ui/text/pasteInto';
import { toast } from '@/ui/toast';
import { Spacing } from '@/ui/tokens';
import type { MediaUploads } from './createMediaUploads';
import { FULL_TEXT, freePlaces } from './mediaState';

/** Adds a picture by its address; what was typed stays until it has been added or given up. */
export function MediaUrlForm({ uploads, onClose }: { uploads: MediaUploads; onClose: () => void }) {
  const [text, setText] = useState('');

  function add() {
    const url = text.trim();
    if (freePlaces(uploads.getState()) === 0) return toast.info(FULL_TEXT);
    if (!url) return toast.error('Введите URL изображения');
    if (!/^https?:\/\//.test(url)) {
      return toast.error('URL должен начинаться с http:// или https://');
    }
    uploads.dispatch({
      type: 'added',
      id: generateUuidv7(),
      attachment: { type: 'photo', url },
    });
    onClose();
  }

  return (
    <View style={styles.form}>
      <View style={styles.row}>
        <AppInput
          value={text}
          onChangeText={setText}
          placeholder="https://example.com/photo.jpg"
          accessibilityLabel="URL изображения"
          inputMode="url"
          returnKeyType="done"
          onSubmitEditing={add}
          autoFocus
          style={styles.fill}
        />
        <AppButton
          title="Вставить"
          variant="secondary"
          fullWidth={false}
          onPress={() => void pasteInto(setText)}
        />
      </View>
      <View style={styles.row}>
        <View style={styles.fill}>
          <AppButton title="Добавить" onPress={add} />
        </View>
        <View style={styles.fill}>
          <AppButton title="Отмена" variant="secondary" onPress={onClose} />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.sm },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1, minWidth: 0 },
});
