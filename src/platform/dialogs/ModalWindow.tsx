import { Modal, type ModalProps } from 'react-native';
import { useOpenWindow } from './openWindows';

/**
 * A modal above everything else. It gets the back button before all screens and calls `onRequestClose`, and so does
 * `closeWindows`.
 */
export function ModalWindow({ visible = true, onRequestClose, ...rest }: ModalProps) {
  useOpenWindow(visible, () => onRequestClose?.({} as never));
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
