/*
 * Offers a checkbox for the source line of a draft and, while it is ticked, the line itself: as
 * plain text, or as two input fields if the environment allows editing. Edits go straight to the
 * draft, and the built line is worked out again on each render that shows it.
 */
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { buildSourceLine } from '@/text/buildSourceLine';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { CheckRow } from '@/ui/kit/CheckRow';
import { Spacing } from '@/ui/tokens';
import type { Composer } from '../draft/createComposer';
import { toSource } from '../save/sourceLine';
import { useComposerEnv } from './useComposerEnv';

/** The source of an imported post, which is added under its text. */
export function SourceFields({ composer: { store, change } }: { composer: Composer }) {
  const env = useComposerEnv();
  const { canEditSource } = env;
  const draft = useStore(store, (state) => state.draft);
  const { sourceUrl, includeSource, sourceText, editorOptions } = draft;
  // An empty address keeps the field visible, so that another one can be typed; only null hides it.
  if (sourceUrl === null || editorOptions.story.story_only) return null;

  // An empty address gives an empty line without calling the builder. In the input, `sourceText`
  // wins unless it is null or undefined, so a line that the user has cleared stays empty and
  // doesn't spring back to this one.
  const line = sourceUrl ? buildSourceLine(toSource(draft, env)) : '';
  // Unticking passes on only `includeSource`, so the typed line and address are not cleared by it.
  return (
    <View style={styles.block}>
      <CheckRow
        label="Источник"
        checked={includeSource}
        showSeparator={false}
        onToggle={() => change({ includeSource: !includeSource })}
      />
      {includeSource && !canEditSource && (
        <AppText tone="sub" style={styles.line}>
          {line}
        </AppText>
      )}
      {includeSource && canEditSource && (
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

const styles = StyleSheet.create({
  block: { gap: Spacing.sm },
  line: { lineHeight: 20 },
});
