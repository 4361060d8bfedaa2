/*
 * Turns a list of row descriptions into a card of switches, text fields and chips bound to the
 * shared settings form. `SettingsTable` reads the form to decide which rows are shown, and each
 * `Row` reads its value from the same form and writes it back under the name in `field`. A change
 * goes either to the unsaved edits or straight to saving, depending on `savesAtOnce`. No row holds
 * a value of its own, so what is on screen follows the form.
 */
import type { ComponentProps, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SettingsForm } from '@/core/settings/settingsForm';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { ChoiceLabel } from '@/ui/kit/ChoiceLabel';
import type { Question } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useSettingsForm } from './form/SettingsFormProvider';

/**
 * The names of the form fields whose type fits `Value`: the others map to `never` and drop out of
 * the union. So a switch can't be tied to a text field, while `FieldOf<string | number | null>`
 * also takes fields that are plain strings.
 */
type FieldOf<Value> = {
  [Name in keyof SettingsForm]: SettingsForm[Name] extends Value ? Name : never;
}[keyof SettingsForm];

type SwitchRow = { kind: 'switch'; field: FieldOf<boolean>; title: string; subtitle?: string };

/**
 * The table supplies the value and the handler itself, so a description can't set them. The other
 * props of `LabelledField` can be given directly.
 */
type TextRow = { kind: 'text'; field: FieldOf<string> } & Omit<
  ComponentProps<typeof LabelledField>,
  'value' | 'onChangeText' | 'hint'
> & { hint?: string | ((form: SettingsForm) => string | undefined) };

/**
 * `null` is a value like the others here, so an option can stand for "nothing chosen".
 */
type ChoiceRow = {
  kind: 'choice';
  field: FieldOf<string | number | null>;
  title: string;
  options: readonly { label: string; value: string | number | null }[];
  /** The question before a choice that deletes something. */
  question?: (chosen: string | number | null, form: SettingsForm) => Question | undefined;
};

/**
 * Both conditions get the form as it is now and are evaluated on each render, so one row can
 * depend on the unsaved value of another.
 */
export type SettingsRow = (SwitchRow | TextRow | ChoiceRow) & {
  isShown?: (form: SettingsForm) => boolean;
  isOff?: (form: SettingsForm) => boolean;
};

type Props = {
  rows: readonly SettingsRow[];
  /** Each change is saved at once; otherwise it waits for "Сохранить". */
  savesAtOnce?: boolean;
  /** Rows of another kind, below. */
  children?: ReactNode;
};

/** A card of settings, drawn from a description of its rows. */
export function SettingsTable({ rows, savesAtOnce = false, children }: Props) {
  // `field` is also the React key of a row, so a field may occur only once among the rows shown.
  const { form } = useSettingsForm();
  return (
    <AppGroup>
      {rows
        .filter(({ isShown }) => isShown?.(form) ?? true)
        .map((row) => (
          <Row key={row.field} row={row} savesAtOnce={savesAtOnce} />
        ))}
      {children}
    </AppGroup>
  );
}

function Row({ row, savesAtOnce }: { row: SettingsRow; savesAtOnce: boolean }) {
  const { form, setFields, setAndSave } = useSettingsForm();
  const askFirst = useConfirm();
  // The computed key makes TypeScript lose the link between the field and its value, hence the
  // cast. The caller must pass a value of the type that `row.field` has.
  const write = (value: unknown) =>
    (savesAtOnce ? setAndSave : setFields)({ [row.field]: value } as Partial<SettingsForm>);
  // Without a condition the row is enabled. Switch and choice rows pass this on as `disabled`.
  const isOff = row.isOff?.(form) ?? false;

  if (row.kind === 'switch') {
    const { title, subtitle, field } = row;
    return (
      <AppToggle
        title={title}
        subtitle={subtitle}
        value={form[field]}
        onValueChange={write}
        disabled={isOff}
      />
    );
  }

  if (row.kind === 'text') {
    // The names that describe the row are taken out here, so that `rest` holds only props meant
    // for `LabelledField`. In the handler below, three spaces are written as an empty string, but
    // " a " keeps its spaces: trimming it would swallow a space while the user is still typing the
    // next word.
    const { kind, field, hint, isShown, isOff: _isOff, ...rest } = row;
    return (
      <View style={styles.row}>
        <LabelledField
          {...rest}
          hint={typeof hint === 'function' ? hint(form) : hint}
          value={form[field]}
          // Blanks alone would go out as a signature or a tag that nobody sees.
          onChangeText={(text) => write(text.trim() && text)}
        />
      </View>
    );
  }

  const { title, field, options, question } = row;
  function choose(value: string | number | null) {
    // `question` is asked with the form as it was before the choice, so it can compare the old
    // value with the new one. If it returns undefined, the choice is written without asking.
    const asked = question?.(value, form);
    // The write is left to the callback. Until it runs, the chips show the old choice, because
    // they are drawn from the form.
    if (asked) askFirst(asked, () => write(value));
    else write(value);
  }
  return (
    <View style={styles.row}>
      <AppText variant="row">{title}</AppText>
      <ChoiceLabel value={title}>
        <ChipChoice options={options} chosen={form[field]} onChoose={choose} disabled={isOff} />
      </ChoiceLabel>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
});
