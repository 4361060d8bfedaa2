import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useSettings } from '@/core/settings';
import { buildSourceLine } from '@/text/buildSourceLine';
import { AppInput } from '@/ui/kit/AppInput';
import { CheckRow } from '@/ui/kit/CheckRow';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';

/** Where a post taken from elsewhere comes from; the line goes under its text. */
export function SourceFields({ composer: { store, change } }: { composer: Composer }) {
  const { data: settings } = useSettings({ snapshot: true });
  const { sourceUrl, authorName, includeSource, sourceText, editorOptions } = useStore(
    store,
    ({ draft }) => draft,
  );
  // An emptied address keeps its field, so that another can be typed.
  if (sourceUrl === null || editorOptions.story.story_only) return null;

  const line = sourceUrl
    ? buildSourceLine({
        sourceUrl,
        sourceGroupName: authorName ?? undefined,
        sourceTemplate: settings?.source_template,
        vkSourceTemplate: settings?.vk_source_template,
      })
    : '';
  return (
    <View style={styles.block}>
      <CheckRow
        label="Источник"
        checked={includeSource}
        showSeparator={false}
        onToggle={() => change({ includeSource: !includeSource })}
      />
      {includeSource && (
        <>
          <AppInput
            value={sourceText ?? line}
            onChangeText={(typed) => change({ sourceText: sanitizeText(typed) })}
            accessibilityLabel="Строка источника"
            multiline
            numberOfLines={2}
          />
          <AppInput
            value={sourceUrl}
            onChangeText={(typed) => change({ sourceUrl: typed })}
            placeholder="URL источника"
            keyboardType="url"
          />
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ block: { gap: Spacing.sm } });
