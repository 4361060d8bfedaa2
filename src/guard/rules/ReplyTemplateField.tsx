/*
 * Edits the reply as a controlled text field, with chips that append variables to it. Typing and
 * chips both end in `onChange`, and the parent holds the text. The chip and the note for the stop
 * word appear together, only when `showWordVar` is set.
 */
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { useFontScale } from '@/platform/screen/fontScale';
import { LongField } from '@/ui/form/LongField';
import { AppChip } from '@/ui/kit/AppChip';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/**
 * The field gets this limit as `max`, but a chip calls `onChange` without passing through the
 * field, so `insert` has to check the limit itself.
 */
const REPLY_MAX = 300;
/**
 * The same string is the chip's label, its key and the text put into the reply.
 */
const NAME = '{имя}';
const WORD = '{слово}';

type Props = {
  value: string;
  onChange: (reply: string) => void;
  /** Offers a variable for the stop word that the comment contains. */
  showWordVar: boolean;
};

/** The community's answer to a comment that breaks a rule. */
export function ReplyTemplateField({ value, onChange, showWordVar }: Props) {
  function insert(variable: string) {
    // Keeps the variable apart from the text before it: «Привет» becomes «Привет {имя}», while
    // «Привет » gets no second space and an empty reply starts with the variable itself.
    const gap = value === '' || value.endsWith(' ') ? '' : ' ';
    const next = value + gap + variable;
    // A variable goes in whole or not at all. After 294 characters without a final space, the
    // space and the 5 characters of {имя} make exactly 300 and fit; after 295 they make 301, so
    // the reply stays as it was and a toast explains why.
    if (next.length <= REPLY_MAX) onChange(next);
    else toast.error(`Не поместится: в ответе не больше ${REPLY_MAX} символов`);
  }

  return (
    <View style={styles.field}>
      <LongField
        label="Ответ от имени сообщества"
        multiline
        nested
        max={REPLY_MAX}
        placeholder="Например: {имя}, ссылки в комментариях запрещены — пишите в сообщения сообщества"
        value={value}
        onChangeText={onChange}
        style={{ minHeight: 88 * useFontScale() }}
      />
      <View style={styles.chips}>
        {[NAME, ...(showWordVar ? [WORD] : [])].map((variable) => (
          <AppChip
            key={variable}
            label={variable}
            role="button"
            active={false}
            onPress={() => insert(variable)}
          />
        ))}
      </View>
      <AppText variant="note" tone="sub">
        {[
          '{имя} — упоминание автора, он получит уведомление.',
          showWordVar && '{слово} — найденное стоп-слово.',
          'Пусто — не отвечать. Одному автору отвечаем не чаще раза в час, сообществам не отвечаем',
        ]
          .filter(Boolean)
          .join(' ')}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
});
