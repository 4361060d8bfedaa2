import {
  type ComponentRef,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';
import { Keyboard, StyleSheet, type TextInput, View } from 'react-native';
import { charCount, limitChars } from '@/ui/format/limitChars';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppInput } from '@/ui/kit/AppInput';
import { AppText } from '@/ui/kit/AppText';
import { type FieldView, SettingsFieldScrollContext } from '@/ui/settings/useFieldScroll';
import { Spacing } from '@/ui/tokens';
import { useBotEditing } from '../botEditing';
import { botFieldLimit, maxUnits, patchBotField, readBotField } from '../botFields';

type Props = {
  /** The text's place in the bot, such as "scenarios.menu_2.label". */
  path: string;
  label: string;
  /** Shown while the bot has no text of its own here. */
  fallback?: string;
  placeholder?: string;
  multiline?: boolean;
  /** The keyboard must not begin it with a capital or correct it. */
  isAddress?: boolean;
  counter?: boolean;
  /** Converts what is typed into what is stored; the field shows it as typed until it is left. */
  toStored?: (text: string) => string | null;
  /** Stands beside the label. */
  right?: ReactNode;
  /** Another place whose problems lead to this field. */
  standsFor?: string;
};

/** A labelled text of the bot. */
export function BotConstructorField({
  path,
  label,
  fallback = '',
  placeholder,
  multiline = false,
  isAddress = false,
  counter = false,
  // VK refuses a message of blanks.
  toStored = (text) => (text.trim() ? text : ''),
  right,
  standsFor,
}: Props) {
  const { config, edit, issues, onFieldLeft } = useBotEditing();
  const [typed, setTyped] = useState<string>();
  const { input, view } = useFocusRequest(path, standsFor);
  const stored = readBotField(config, path);
  const isAsTyped = typed !== undefined && toStored(typed) === stored;
  const value = isAsTyped ? typed : (stored ?? fallback);
  const limit = botFieldLimit(path) ?? Number.POSITIVE_INFINITY;
  const error = issues.find(({ field }) => field === path)?.message;

  const isEdited = useRef(false);
  const leave = useEffectEvent(() => {
    setTyped(undefined);
    if (isEdited.current) onFieldLeft?.();
    isEdited.current = false;
  });
  useEffect(() => {
    // On a phone closing the keyboard doesn't blur the field.
    const hidden = Keyboard.addListener('keyboardDidHide', () => leave());
    return () => {
      hidden.remove();
      // A section that is folded removes its fields without leaving them first.
      leave();
    };
  }, []);

  function write(text: string) {
    const next = limitChars(sanitizeText(text), limit, value);
    isEdited.current = true;
    setTyped(next);
    edit((bot) => patchBotField(bot, path, toStored(next)), true);
  }

  return (
    <View ref={view} collapsable={false} style={styles.field}>
      <View style={styles.line}>
        <AppText variant="note" weight="medium" tone="sub" style={styles.label}>
          {label}
        </AppText>
        {counter && (
          <AppText variant="tiny" tone="sub">
            {`${charCount(value)}/${limit}`}
          </AppText>
        )}
        {right}
      </View>
      <AppInput
        ref={input}
        nested
        accessibilityLabel={label}
        placeholder={placeholder}
        multiline={multiline}
        autoCapitalize={isAddress ? 'none' : 'sentences'}
        autoCorrect={!isAddress}
        value={value}
        maxLength={maxUnits(value, limit - charCount(value))}
        onChangeText={write}
        onBlur={() => leave()}
      />
      {error && (
        <AppText variant="note" tone="err" accessibilityRole="alert">
          {error}
        </AppText>
      )}
    </View>
  );
}

/** Focuses the field and scrolls to it when it is where a problem was shown. */
function useFocusRequest(path: string, standsFor = path) {
  const { focus, onFocused } = useBotEditing();
  const scrollToField = use(SettingsFieldScrollContext);
  const input = useRef<ComponentRef<typeof TextInput>>(null);
  const view = useRef<FieldView>(null);
  const request = focus && [path, standsFor].includes(focus.field) ? focus : undefined;
  const take = useEffectEvent(() => {
    input.current?.focus();
    if (view.current) scrollToField(view.current);
    onFocused();
  });
  useEffect(() => {
    if (request) take();
  }, [request]);
  return { input, view };
}

const styles = StyleSheet.create({
  field: { gap: Spacing.xs },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  label: { flex: 1 },
});
