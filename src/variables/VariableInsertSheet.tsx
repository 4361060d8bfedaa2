/*
 * Shows the variables in a bottom sheet, grouped in sections, and hands the chosen one to the
 * caller as a token. The built-in variables and the user's list come from queries and are merged
 * into sections. A press on a row passes the bare name up to the sheet, which turns it into a
 * token, inserts it and closes.
 */
import { useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Spacing } from '@/ui/tokens';
import { toToken } from './fillVariables';
import { buildVariableSections, type VariableSection } from './variableSections';
import { useBuiltinVariables, useVariablesList } from './variables';

/** The sections of the sheet. Without any there is nothing to insert, and no button should open it. */
export const useVariableSections = (groupId?: string | null) =>
  buildVariableSections(useBuiltinVariables(groupId).data, useVariablesList().data);

type Props = {
  isOpen: boolean;
  onClose: () => void;
  /** Gets the variable's token, such as `{погода}`. */
  onInsert: (token: string) => void;
  /** Adds the figures of this community's audience. */
  groupId?: string | null;
};

/** Lets the user choose a variable for a text. */
export function VariableInsertSheet({ isOpen, onClose, onInsert, groupId }: Props) {
  // Runs when the sheet opens, so that the keyboard of the text field doesn't stay up with it.
  useEffect(() => {
    if (isOpen) Keyboard.dismiss();
  }, [isOpen]);
  // `isOpen || null` turns false into null, the sheet's value for closed. The content needs no
  // value, so its function takes no argument.
  return (
    <ValueSheet
      value={isOpen || null}
      onClose={onClose}
      snapPoints={['55%']}
      topBar={
        <AppText variant="heading" accessibilityRole="header">
          Переменные
        </AppText>
      }
    >
      {() => (
        <Sections
          groupId={groupId}
          onPick={(name) => {
            // The name "погода" becomes `{погода}` here, the same form that `fillVariables` looks
            // for in the text.
            onInsert(toToken(name));
            onClose();
          }}
        />
      )}
    </ValueSheet>
  );
}

type SectionsProps = Pick<Props, 'groupId'> & { onPick: (name: string) => void };

/**
 * A component of its own, because the sheet's content is a plain function, while this needs hooks
 * for the theme and the queries. With no sections it renders an empty list.
 */
function Sections({ groupId, onPick }: SectionsProps) {
  const { colors } = useAppTheme();
  // The line between rows is the top border of every row but the first, so a section neither
  // begins nor ends with one. Its colour comes from the theme and can't be in the static styles.
  return useVariableSections(groupId).map(({ key, title, hint, items }) => (
    <View key={key} style={styles.section}>
      <AppText variant="caption" tone="sub" accessibilityRole="header" aria-level={3}>
        {title}
      </AppText>
      {hint && (
        <AppText variant="note" tone="sub">
          {hint}
        </AppText>
      )}
      {items.map((item, index) => (
        <View key={item.key} style={index > 0 && [styles.next, { borderTopColor: colors.sep }]}>
          <VariableRow item={item} onPress={() => onPick(item.name)} />
        </View>
      ))}
    </View>
  ));
}

/**
 * Taken from the section type, so a row follows changes to the items there.
 */
type RowProps = { item: VariableSection['items'][number]; onPress: () => void };

/**
 * A variable without a value can still be chosen. The row shows a dash for it, and screen readers
 * hear "без значения" instead.
 */
function VariableRow({ item: { name, subtitle, value }, onPress }: RowProps) {
  return (
    <AppPress
      onPress={onPress}
      accessibilityLabel={`${toToken(name)}, ${subtitle}, ${value || 'без значения'}`}
      style={styles.row}
    >
      <View style={styles.texts}>
        <AppText variant="row" style={styles.mono}>
          {toToken(name)}
        </AppText>
        <AppText variant="note" tone="sub">
          {subtitle}
        </AppText>
      </View>
      <AppText tone="accent" numberOfLines={1} style={[styles.mono, styles.value]}>
        {value || '—'}
      </AppText>
    </AppPress>
  );
}

/**
 * The value gets at most 45% of the row and one line, so that a long one leaves room for the token
 * and its subtitle, which take the rest.
 */
const styles = StyleSheet.create({
  section: { marginBottom: Spacing.lg },
  next: { borderTopWidth: StyleSheet.hairlineWidth },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 48,
    paddingVertical: Spacing.sm,
  },
  texts: { flex: 1, gap: 2 },
  mono: { fontFamily: FontFamily.mono },
  value: { maxWidth: '45%', textAlign: 'right' },
});
