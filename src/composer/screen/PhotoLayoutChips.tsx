/*
 * Shows a chip for each photo arrangement, writes the pressed one to the draft's options and marks
 * the active one from the same store. Nothing is drawn unless the draft holds at least two photos
 * and is more than a story.
 */
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import type { PhotoLayout } from '@/records/posts/postFields';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';

const layouts: { key: PhotoLayout; label: string }[] = [
  { key: 'grid', label: 'Сетка' },
  { key: 'carousel', label: 'Карусель' },
];

/** How VK arranges several photos. */
export function PhotoLayoutChips({ composer: { store, changeOptions } }: { composer: Composer }) {
  const env = useComposerEnv();
  const { photoLayout, story } = useStore(store, ({ draft }) => draft.editorOptions);
  // Only photos count: one photo and one video give false. The selector yields a boolean, so a
  // third photo causes no new render through it.
  const hasSeveral = useStore(
    store,
    ({ draft }) => draft.attachments.filter(({ type }) => type === 'photo').length > 1,
  );
  if (!hasSeveral || story.story_only) return null;

  // `null` means that the draft has no choice of its own. With `null` here and 'carousel' in the
  // environment, the carousel chip is active and the note below appears.
  const shown = photoLayout ?? env.photoLayout;
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <AppText style={styles.label}>Фото в VK</AppText>
        {layouts.map(({ key, label }) => (
          <AppChip
            key={key}
            label={label}
            active={key === shown}
            onPress={() => changeOptions({ photoLayout: key })}
          />
        ))}
      </View>
      {photoLayout === null && (
        <AppText variant="note" tone="sub">
          По умолчанию — как в Настройках
        </AppText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: Spacing.xs },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  label: { flex: 1, minWidth: 90 },
});
