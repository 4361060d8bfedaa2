/*
 * Draws the stop words as chips, with the row for their common action below. The form belongs to
 * the parent: additions, removals and typed text leave through `change`, and a pressed word or the
 * row leaves through `onEdit`. The editor sees only patterns, so a word's own action reaches it
 * merely as a mark.
 */
import { StyleSheet, View } from 'react-native';
import { AppGroup } from '@/ui/kit/AppGroup';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { Spacing } from '@/ui/tokens';
import { ActionRow } from './ActionRow';
import type { GroupProps } from './editedAction';
import { addPatterns, isSamePattern, STOP_WORDS_MAX } from './ruleLists';
import { WordChipsEditor } from './WordChipsEditor';

const HINT =
  'Слово совпадает целиком: «мат» не тронет «автомат». Звёздочка — любые буквы: «казин*» найдёт «казино» и «казинчик», «*ставк*» — «ставки» и «доставку». Можно фразы. Нажмите на слово — своё наказание';

/**
 * Removal goes through `isSamePattern`, not plain equality, so it follows the same notion of one
 * word as the rest of the rules. It takes the list from the form when it runs, since the editor
 * may have waited for a confirmation.
 */
export function StopWordsGroup({ form, change, onEdit }: GroupProps) {
  const { stop_words, stop_words_action, typedWords } = form;
  return (
    <>
      <SectionLabel>Стоп-слова</SectionLabel>
      <AppGroup>
        <View style={styles.block}>
          <WordChipsEditor
            label="Стоп-слова"
            placeholder="Добавить стоп-слово"
            hint={HINT}
            max={STOP_WORDS_MAX}
            words={stop_words.map(({ pattern }) => pattern)}
            marked={stop_words.filter(({ action }) => action).map(({ pattern }) => pattern)}
            typed={typedWords}
            onType={(typedWords) => change({ typedWords })}
            onAdd={(text) => {
              // The editor has no use for rule objects, so they are taken out here and only the
              // report is returned to it.
              const { rules, ...told } = addPatterns(stop_words, text);
              change({ stop_words: rules });
              return told;
            }}
            onRemove={(word) =>
              change(({ stop_words }) => ({
                stop_words: stop_words.filter(({ pattern }) => !isSamePattern(pattern, word)),
              }))
            }
            onPressWord={(word) => onEdit({ word })}
          />
        </View>
        <ActionRow
          rule="стоп-слова"
          action={stop_words_action}
          onPress={() => onEdit('stop_words_action')}
        />
      </AppGroup>
    </>
  );
}

const styles = StyleSheet.create({ block: { padding: Spacing.lg } });
