import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { type Added, explainRefusal } from './ruleLists';
import { WordChip } from './WordChip';

type Props = {
  /** The accessibility label of the field. */
  label: string;
  words: readonly string[];
  max: number;
  /** The text in the field. */
  typed: string;
  onType: (text: string) => void;
  /** Adds the entries that a text contains. The rest stays in the field. */
  onAdd: (text: string) => Added;
  onRemove: (word: string) => void;
  onPressWord?: (word: string) => void;
  /** Entries that have settings of their own, so that their removal needs a confirmation. */
  marked?: readonly string[];
  placeholder: string;
  hint: string;
};

const countSeparators = (text: string) => text.match(/[,\n]/g)?.length ?? 0;

/** A list of short texts. Typed text becomes an entry at a comma, at a new line, or when the field is left. */
export function WordChipsEditor({
  label,
  words,
  max,
  typed,
  onType,
  onAdd,
  onRemove,
  onPressWord,
  marked = [],
  placeholder,
  hint,
}: Props) {
  const askFirst = useConfirm();
  const isFull = words.length >= max;
  /** The text that was refused last. It is explained only once, until it changes. */
  const refused = useRef<string>(undefined);

  function add(text: string, rest = '') {
    const added = onAdd(text);
    onType([...added.left, rest.trimStart()].filter(Boolean).join(', '));
    refused.current = added.left.join(', ');
    const reason = explainRefusal(added, max);
    if (reason) toast.error(reason);
    else if (added.duplicates > 0) toast.info('Уже есть');
  }

  function type(text: string) {
    const clean = sanitizeText(text);
    if (countSeparators(clean) <= countSeparators(typed)) return onType(clean);
    const end = Math.max(clean.lastIndexOf(','), clean.lastIndexOf('\n')) + 1;
    add(clean.slice(0, end), clean.slice(end));
  }

  function remove(word: string) {
    if (!marked.includes(word)) return onRemove(word);
    const question = {
      title: `Удалить «${word}» вместе с его настройками?`,
      yes: 'Удалить',
      isDestructive: true,
    };
    askFirst(question, () => onRemove(word));
  }

  const finish = () => {
    if (typed.trim() && typed !== refused.current) add(typed);
  };

  return (
    <View style={styles.editor}>
      {words.length > 0 && (
        <View style={styles.chips}>
          {words.map((word) => (
            <WordChip
              key={word}
              label={word}
              marked={marked.includes(word)}
              onPress={onPressWord && (() => onPressWord(word))}
              onRemove={() => remove(word)}
            />
          ))}
        </View>
      )}
      <View style={styles.line}>
        <AppInput
          nested
          // A single-line field would join the lines of a pasted list.
          multiline
          submitBehavior="submit"
          numberOfLines={1}
          returnKeyType="done"
          accessibilityLabel={label}
          placeholder={isFull ? 'Список заполнен' : placeholder}
          // When the list is full, text that didn't fit can still be deleted.
          editable={!isFull || typed !== ''}
          value={typed}
          onChangeText={type}
          onSubmitEditing={finish}
          onBlur={finish}
          style={styles.field}
        />
        <AppText variant="tiny" tone={isFull ? 'warn' : 'sub'} style={styles.count}>
          {`${words.length} / ${max}`}
        </AppText>
      </View>
      <AppText variant="note" tone="sub">
        {hint}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: Spacing.md },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  field: { flex: 1, minWidth: 0 },
  count: { fontVariant: ['tabular-nums'] },
});
