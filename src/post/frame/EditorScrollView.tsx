import type { ComponentProps } from 'react';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { Spacing } from '@/ui/tokens';

type Props = ComponentProps<typeof KeyboardAwareScrollView>;

/** The column of an editor screen: the line being written stays above the keyboard, in a long text too. */
export function EditorScrollView(props: Props) {
  return (
    <KeyboardAwareScrollView
      keyboardShouldPersistTaps="handled"
      bottomOffset={Spacing.xxxl}
      {...props}
    />
  );
}
