import { Modal, type ModalProps } from 'react-native';
import { useOpenWindow } from './openWindows';

export type ModalWindowProps = ModalProps & {
  /** Called by `closeWindows` instead of `onRequestClose`, where that one asks a question. */
  onNavigation?: () => void;
};

/**
 * A modal above everything else. It gets the back button before all screens and calls `onRequestClose`, and so does
 * `closeWindows`.
 */
export function ModalWindow({
  visible = true,
  onRequestClose,
  onNavigation = () => onRequestClose?.({} as never),
  ...rest
}: ModalWindowProps) {
  useOpenWindow(visible, onNavigation);
  return (
    <Modal
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      onRequestClose={onRequestClose}
      {...rest}
    />
  );
}
