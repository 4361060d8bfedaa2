/*
 * Edits the text of one message and the labels of its buttons, writing each change into the bot of
 * the editing context. A field_ref is the path of a text in that bot, and a text without one can't
 * be edited. MessageText shows the stored text or a fallback, and for advertising terms it swaps
 * the price placeholder on the way in and back on the way out. A reset goes through onReset
 * instead of edit, because it also closes the sheet.
 */
import { type ComponentRef, useLayoutEffect, useRef } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { setCaret } from '@/platform/screen/setCaret';
import type { SimulationMessage } from '@/records/bot/botRuns';
import { pluralForm, pluralize } from '@/ui/format/formatNumber';
import { charCount, limitChars } from '@/ui/format/limitChars';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useBotFlow } from '../../data/botFlow';
import { type BotEdit, useBotEditing } from '../botEditing';
import {
  botFieldLimit,
  botFieldNullable,
  maxUnits,
  patchBotField,
  readBotField,
} from '../botFields';

type Props = {
  message: SimulationMessage;
  /** Gives a text back to the bot, and closes the sheet. */
  onReset: (change: BotEdit) => void;
};

/** Edits the text of a message, and the labels of the buttons under it. */
export function BotMessageSheet({ message, onReset }: Props) {
  const { config } = useBotEditing();
  const { flow, error, retry } = useBotFlow();
  const { field_ref: path, raw_text, text, buttons } = message;
  const hint = path ? flow?.fields[path] : undefined;
  const own = path ? readBotField(config, path) : null;
  // Only the intro of a scenario with the 'ad' template counts as terms, and only there is the
  // price converted and offered for insertion.
  const isTerms = config.scenarios.some(
    ({ id, template }) => template === 'ad' && path === `scenarios.${id}.intro`,
  );
  // A default made of blanks counts as no default, so it is never offered as a text to return to.
  const standard = hint?.default_value?.trim() ? hint.default_value : undefined;
  // What a reset writes. Null clears a nullable field, a string puts the default back, and
  // undefined means that there is nothing to return to, which hides the link. Null and undefined
  // must therefore stay distinct.
  const original = path && botFieldNullable(path) ? null : standard;
  // Buttons without a path are dropped before they are numbered. If the second of three has none,
  // the third is labelled as number 2.
  const labels = buttons.flatMap(({ field_ref, label }) => (field_ref ? { field_ref, label } : []));

  return (
    <View style={styles.page}>
      {error !== '' && (
        <View>
          <AppText variant="note" tone="err" accessibilityRole="alert">
            Не удалось загрузить подсказки для текста
          </AppText>
          <AppLink title="Повторить подсказки" onPress={() => retry?.()} />
        </View>
      )}
      {path ? (
        <MessageText
          path={path}
          label="Текст сообщения"
          fallback={raw_text ?? hint?.default_value ?? text}
          isTerms={isTerms}
          multiline
        />
      ) : (
        <AppText tone="sub">Этот текст бот пишет сам</AppText>
      )}
      {path && own !== null && original !== undefined && (
        <AppLink
          title="Вернуть как было у бота"
          onPress={() => onReset((bot) => patchBotField(bot, path, original))}
        />
      )}
      {labels.length > 0 && (
        <AppText variant="note" weight="medium" tone="sub">
          Кнопки под сообщением
        </AppText>
      )}
      {labels.map(({ field_ref, label }, index) => (
        <MessageText
          key={field_ref}
          path={field_ref}
          label={`Подпись кнопки ${index + 1}`}
          fallback={label}
        />
      ))}
    </View>
  );
}

/** Stands for the price while the terms of advertising are edited. */
const PRICE = '[цена]';

/** The bot puts the price in place of "{price}", which users couldn't guess. */
const termsToEditor = (terms: string) => terms.replaceAll('{price}', PRICE);

/**
 * Accepts the placeholder as a user may type it, with inner spaces or capitals: "[ Цена ]" becomes
 * "{price}" as well.
 */
const termsToStored = (text: string) => text.replace(/\[\s*цена\s*\]/gi, '{price}');

type MessageTextProps = {
  path: string;
  label: string;
  /**
   * Shown only while the bot has null or undefined at the path; a stored empty text stays empty.
   */
  fallback: string;
  /** The terms of advertising, in which the bot puts the price. */
  isTerms?: boolean;
  multiline?: boolean;
};

/** A text of the bot that warns shortly before its limit. */
function MessageText({
  path,
  label,
  fallback,
  isTerms = false,
  multiline = false,
}: MessageTextProps) {
  const { config, edit } = useBotEditing();
  const { flow } = useBotFlow();
  const input = useRef<ComponentRef<typeof TextInput>>(null);
  // The last selection that the input reported. It is a ref because a moved caret needs no new
  // render, and it is undefined until the first report.
  const selection = useRef<{ start: number; end: number }>(undefined);
  // Set by insertPrice alone, so that ordinary typing doesn't make the effect below move the
  // caret.
  const isInserted = useRef(false);
  // The limit that came with the flow wins over the local one. Without either it is infinite and
  // the warning is never shown; with a limit of 200 the warning appears at 20 characters left.
  const max = flow?.fields[path]?.max_length ?? botFieldLimit(path) ?? Number.POSITIVE_INFINITY;
  const stored = readBotField(config, path) ?? fallback;
  const value = isTerms ? termsToEditor(stored) : stored;
  // Counted on the stored text, not on the shown one: "[цена]" has 6 characters but "{price}" has
  // 7, so each price costs one more than the user sees.
  const left = max - charCount(stored);

  // An ordinary text is cut to the limit before it is stored. Terms are converted first, and if
  // they are then too long the change is dropped as a whole and the bot keeps its previous text.
  function write(text: string) {
    // VK refuses a message of blanks.
    const clean = text.trim() && sanitizeText(text);
    const next = isTerms ? termsToStored(clean) : limitChars(clean, max, value);
    // A cut could go through the price.
    if (charCount(next) <= max) edit((bot) => patchBotField(bot, path, next));
  }

  // Replaces the selected part with the placeholder, or appends it when no selection is known. For
  // a text of 6 characters without a selection, start is 6 and the caret ends up at 12.
  function insertPrice() {
    const { start, end } = selection.current ?? { start: value.length, end: value.length };
    // The remembered selection can be older than the text and lie beyond its end, so the start is
    // limited to the current length.
    const caret = Math.min(start, value.length) + PRICE.length;
    write(value.slice(0, start) + PRICE + value.slice(end));
    // Remembered at once, so that a second press inserts behind the first price and not at the old
    // place.
    selection.current = { start: caret, end: caret };
    isInserted.current = true;
  }

  // Puts the caret behind an inserted price, once the field has been rendered with it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs after each change of the text.
  useLayoutEffect(() => {
    if (isInserted.current && input.current && selection.current) {
      setCaret(input.current, selection.current.start);
    }
    // Cleared after each change of the value, so one insertion moves the caret at most once.
    isInserted.current = false;
  }, [value]);

  return (
    <View style={styles.field}>
      <AppInput
        ref={input}
        nested
        accessibilityLabel={label}
        multiline={multiline}
        autoCapitalize="sentences"
        autoCorrect
        value={value}
        maxLength={maxUnits(value, left)}
        onChangeText={write}
        onSelectionChange={({ nativeEvent }) => {
          selection.current = nativeEvent.selection;
        }}
      />
      {max < Number.POSITIVE_INFINITY && left <= max * 0.1 && (
        <AppText
          variant="note"
          tone="sub"
        >{`${pluralForm(left, 'Остался', 'Осталось')} ${pluralize(left, 'знак', 'знака', 'знаков')}`}</AppText>
      )}
      {isTerms && (
        <>
          <AppButton
            title="Вставить цену"
            variant="secondary"
            disabled={left < termsToStored(PRICE).length}
            onPress={insertPrice}
          />
          <AppText variant="note" tone="sub">
            {stored.includes('{price}') ? 'Цена подставится сама' : 'Цена не попадёт в текст'}
          </AppText>
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: Spacing.lg },
  field: { gap: Spacing.sm },
});
