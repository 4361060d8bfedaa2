import type { ReactNode } from 'react';
import { useKeyboardState } from 'react-native-keyboard-controller';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BarLinks } from './BarLinks';

type Props = {
  /** The buttons that finish the post. */
  children: ReactNode;
  /** What else can be done with it, as `AppLink`s. */
  links?: ReactNode;
};

/** The bar of an editor for a post at VK. While the user types, only the main buttons stay. */
export function EditorActions({ children, links }: Props) {
  const isTyping = useKeyboardState(({ isVisible }) => isVisible);
  return (
    <BottomActionBar footer={!isTyping && links ? <BarLinks>{links}</BarLinks> : null}>
      {children}
    </BottomActionBar>
  );
}
