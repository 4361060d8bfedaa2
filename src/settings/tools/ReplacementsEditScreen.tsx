/*
 * Edits a list of find-and-replace pairs whose order counts. The page keeps its own rows,
 * including unfinished ones, and passes only pairs with a text to find to the shared settings
 * form. Typing, adding and removing all go through `change`, which updates the rows and merges the
 * difference into the form. The form is saved only on leaving, by whichever way.
 */
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { TextReplacement } from '@/records/settings/settings';
import { mergeListChanges } from '@/ui/form/mergeChanges';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppButton } from '@/ui/kit/AppButton';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useBackPress } from '@/ui/layout/useBackPress';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';

/**
 * Counts rows, unfinished ones included. It only hides the link that adds a pair: a longer stored
 * list is still shown whole.
 */
const MAX_PAIRS = 50;
const MAX_LENGTH = 100;

/** A pair with all its fields, also such as this version doesn't know. */
type Row = { id: string; pair: TextReplacement };

/**
 * The id serves as React key and to find the row being edited; it doesn't get into the settings.
 * Pairs can't be told apart by their texts, since these change with each keystroke and two may be
 * equal.
 */
const toRow = (pair: TextReplacement = { find: '', replace: '' }): Row => ({
  id: generateUuidv7(),
  pair,
});

/** Leaves out rows whose text to find is still empty. */
const toPairs = (rows: readonly Row[]): TextReplacement[] =>
  rows.map(({ pair }) => pair).filter(({ find }) => find.trim());

/**
 * The text replacements that the button "Замена" makes. Each keystroke goes into the settings form, which
 * persists it; leaving the page saves.
 */
export function ReplacementsEditScreen({ onBack }: { onBack: () => void }) {
  const { form, setFields, setAndSave } = useSettingsForm();
  // The rows are built once, when the page opens, and from then on change only through this page.
  // Without stored pairs it starts with one empty row to type into.
  const [rows, setRows] = useState<readonly Row[]>(() =>
    form.textReplacements.length > 0 ? form.textReplacements.map(toRow) : [toRow()],
  );
  // The pairs this page last passed to the form, which are the base for the next merge. It is a
  // ref because nothing on the screen depends on it.
  const lastPairs = useRef(toPairs(rows));

  function change(next: readonly Row[]) {
    // Must be read before it is overwritten below. Say the page had pair A, now has A and B, and
    // the form's list holds A and C. The base A shows that B was added here and that C isn't a
    // pair this page has removed.
    const before = lastPairs.current;
    const pairs = toPairs(next);
    lastPairs.current = pairs;
    setRows(next);
    // Merged, as another device may have added pairs meanwhile.
    setFields(({ textReplacements }) => ({
      textReplacements: mergeListChanges(pairs, [before], textReplacements),
    }));
  }
  const changeRow = (id: string, half: 'find' | 'replace') => (text: string) => {
    const value = sanitizeText(text);
    // Spreading the old pair keeps fields that this page doesn't edit. The id stays the same, so
    // the input isn't remounted while someone types in it.
    change(rows.map((row) => (row.id === id ? { id, pair: { ...row.pair, [half]: value } } : row)));
  };

  function leave() {
    // Returns the list unchanged: the edits are in the form already through `setFields`, and this
    // call is there to save them.
    setAndSave(({ textReplacements }) => ({ textReplacements }));
    onBack();
  }
  // The system's back action takes the same way as the page's buttons, or it would leave without
  // saving.
  useBackPress(leave);

  // The inputs show the rows and not the form's pairs, so a row stays on the screen even while its
  // text to find is empty.
  return (
    <SettingsScreenLayout title="Замена" onBack={leave} keyboard>
      <View style={styles.page}>
        <AppText variant="note" tone="sub">
          Кнопка «Замена» под полем ввода меняет каждое «что» на «на что», по порядку, все
          вхождения, с учётом регистра.
        </AppText>
        {rows.map(({ id, pair: { find, replace } }) => (
          <View key={id} style={styles.row}>
            <AppInput
              placeholder="что"
              value={find}
              maxLength={MAX_LENGTH}
              onChangeText={changeRow(id, 'find')}
              style={styles.half}
            />
            <AppText tone="sub">→</AppText>
            <AppInput
              placeholder="на что"
              value={replace}
              maxLength={MAX_LENGTH}
              onChangeText={changeRow(id, 'replace')}
              style={styles.half}
            />
            <IconButton
              icon={X}
              label="Удалить пару"
              tone="sub"
              onPress={() => change(rows.filter((row) => row.id !== id))}
            />
          </View>
        ))}
        {rows.length < MAX_PAIRS && (
          <View style={styles.row}>
            <AppIcon icon={Plus} tone="accent" />
            <AppLink title="Добавить пару" onPress={() => change([...rows, toRow()])} />
          </View>
        )}
        <AppButton title="Готово" onPress={leave} />
      </View>
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  page: { gap: Spacing.md, paddingHorizontal: Spacing.lg },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  half: { flex: 1, minWidth: 0 },
});
