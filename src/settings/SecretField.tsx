import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';

/** What the service gives in place of a secret that it holds; sent back so, the secret stays. */
export const STORED_SECRET = '***';

type Props = Omit<ComponentProps<typeof LabelledField>, 'secureTextEntry' | 'paste'> & {
  /** As the service holds it. */
  stored: string | null | undefined;
};

/**
 * A key that can be replaced but never read again. A touch alone changes nothing: the first letter
 * begins a new one, and the stored one can be kept until "Сохранить".
 */
export function SecretField({ stored, value, onChangeText, ...field }: Props) {
  const [isFocused, setIsFocused] = useState(false);
  const isStored = value === STORED_SECRET;
  const isReplaced = stored === STORED_SECRET && !isStored;
  return (
    <View>
      <LabelledField
        {...field}
        secureTextEntry
        paste
        value={isStored && isFocused ? '' : value}
        onChangeText={onChangeText}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
      />
      {isStored && (
        <AppText variant="note" tone="sub">
          Сохранён. Чтобы заменить, введите новый
        </AppText>
      )}
      {isReplaced && (
        <>
          <AppText variant="note" tone={value ? 'sub' : 'err'} aria-live="polite">
            {value ? 'Заменит сохранённый' : 'Сохранённый будет удалён'}
          </AppText>
          <AppLink
            title="Оставить сохранённый"
            variant="note"
            onPress={() => onChangeText(STORED_SECRET)}
          />
        </>
      )}
    </View>
  );
}
