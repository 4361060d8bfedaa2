import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Labelled } from '@/ui/form/Labelled';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { OptionProps } from '../options/OptionProps';
import { type OrdTextKey, ordTextLabels, ordTextProblem } from './ordDraftFields';

type Props = Pick<OptionProps, 'post' | 'onType' | 'onBlur'> & {
  name: OrdTextKey;
  label: string;
  placeholder: string;
  inputMode?: 'numeric' | 'decimal';
  /** Stands beside the field. */
  children?: ReactNode;
};

/** A typed field of an ad. A text that is too long is never cut: half a number would be a wrong one. */
export function OrdTextField({
  post,
  onType,
  onBlur,
  name,
  label,
  placeholder,
  inputMode,
  children,
}: Props) {
  const { colors } = useAppTheme();
  const value = post[name] ?? '';
  const problem = ordTextProblem(name, value);
  return (
    <Labelled label={label} gap={Spacing.xs}>
      <View style={styles.line}>
        <AppInput
          value={value}
          onChangeText={(typed) => onType({ [name]: sanitizeText(typed) || null })}
          onBlur={onBlur}
          placeholder={placeholder}
          accessibilityLabel={ordTextLabels[name]}
          inputMode={inputMode}
          returnKeyType="done"
          style={[styles.field, problem !== null && { borderWidth: 1, borderColor: colors.err }]}
        />
        {children}
      </View>
      {problem && (
        <AppText variant="note" tone="err" accessibilityLiveRegion="polite">
          {problem}
        </AppText>
      )}
    </Labelled>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  field: { flexGrow: 1, flexBasis: 140, minWidth: 0 },
});
