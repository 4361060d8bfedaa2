import { StyleSheet } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppPress, type AppPressProps } from '@/ui/kit/AppPress';
import { AppText, type TextVariant } from '@/ui/kit/AppText';
import { useNameOnCard } from '@/ui/kit/CardSubject';

type Props = Omit<AppPressProps, 'children'> & {
  title: string;
  /** `err` for destructive actions. */
  tone?: Tone;
  variant?: TextVariant;
};

/** A button or link that looks like a word: `<AppLink title="Сменить" onPress={change} />`. */
export function AppLink({
  title,
  tone = 'accent',
  variant = 'body',
  accessibilityLabel = title,
  style,
  ...press
}: Props) {
  const name = useNameOnCard(accessibilityLabel);
  return (
    <AppPress
      {...press}
      accessibilityLabel={name}
      style={(state) => [styles.link, typeof style === 'function' ? style(state) : style]}
    >
      <AppText variant={variant} weight="medium" tone={tone}>
        {title}
      </AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({ link: { alignSelf: 'flex-start', justifyContent: 'center' } });
