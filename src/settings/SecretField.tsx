import { type ComponentProps, useState } from 'react';
import { View } from 'react-native';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';

/** The service sends this mask in place of a stored secret. Sent back, it leaves the secret unchanged. */
export const TOKEN_MASK = '***';

type Props = Omit<ComponentProps<typeof LabelledField>, 'secureTextEntry' | 'paste'> & {
  /** The saved value: the mask where there is a secret. */
  stored: string | null | undefined;
};

/**
 * A field for a secret that can be replaced but not read. Focus alone changes nothing: the first letter
 * typed starts a new secret, and the stored one can be restored until "Сохранить".
 */
export function SecretField({ stored, value, onChangeText, ...field }: Props) {
  const [isFocused, setIsFocused] = useState(false);
  const isStored = value === TOKEN_MASK;
  const isReplaced = stored === TOKEN_MASK && !isStored;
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
          Ключ сохранён. Чтобы заменить, введите новый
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
            onPress={() => onChangeText(TOKEN_MASK)}
          />
        </>
      )}
    </View>
  );
}
