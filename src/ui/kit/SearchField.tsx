import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useEffect, useEffectEvent, useRef } from 'react';
import { type StyleProp, StyleSheet, type TextInput, View, type ViewStyle } from 'react-native';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { IconButton } from '@/ui/kit/IconButton';
import { useRoomToWrite, useWritingField } from '@/ui/layout/RoomToWrite';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

// Android doesn't open the keyboard for a field before its first layout.
const FOCUS_DELAY_MS = 100;

type Props = {
  /** What is searched, such as "Поиск по стене". */
  label: string;
  query: string;
  onChange: (query: string) => void;
  /** Called by the cross and the back button. Without it the cross only clears the field. */
  onClose?: () => void;
  /**
   * For a search that starts only with "Найти" or the keyboard's button, in a field that is always visible. Without it
   * the field gets the focus as soon as it is shown.
   */
  onSubmit?: () => void;
  style?: StyleProp<ViewStyle>;
};

export function SearchField({ label, query, onChange, onClose, onSubmit, style }: Props) {
  const { colors } = useAppTheme();
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  const { isWriting, handlers } = useWritingField();
  // It stays mounted, so that the search goes on while one of the found is answered.
  const isInTheWay = useRoomToWrite() !== 'all' && !isWriting;
  useBackPress(onClose);
  const begin = useEffectEvent(() => {
    if (!onSubmit) field.current?.focus();
  });
  useEffect(() => {
    const timer = setTimeout(() => begin(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  function clear() {
    onChange('');
    field.current?.focus();
  }

  return (
    <View
      style={[styles.box, { backgroundColor: colors.input }, style, isInTheWay && styles.hidden]}
    >
      <AppIcon icon={Search} size={16} />
      <AppInput
        {...handlers}
        ref={field}
        value={query}
        onChangeText={(text) => onChange(sanitizeText(text))}
        onSubmitEditing={onSubmit}
        maxLength={200}
        placeholder={`${label}...`}
        accessibilityLabel={label}
        returnKeyType="search"
        style={styles.field}
      />
      {(onClose || query !== '') && (
        <IconButton
          icon={X}
          size="sm"
          tone="sub"
          label={onClose ? 'Закрыть поиск' : 'Очистить поиск'}
          onPress={onClose ?? clear}
        />
      )}
      {onSubmit && query.trim() !== '' && (
        <IconButton icon={Search} size="sm" tone="accent" label="Найти" onPress={onSubmit} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingLeft: Spacing.md,
    borderRadius: Radius.card,
  },
  hidden: { display: 'none' },
  field: {
    flex: 1,
    minWidth: 0,
    paddingHorizontal: 0,
    paddingTop: 0,
    paddingBottom: 2,
    backgroundColor: 'transparent',
  },
});
