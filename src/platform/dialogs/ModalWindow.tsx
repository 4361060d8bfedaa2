import { Modal, type ModalProps } from 'react-native';

/** A modal above everything else. It gets the back button before all screens and calls `onRequestClose`. */
export function ModalWindow(props: ModalProps) {
  return <Modal statusBarTranslucent navigationBarTranslucent {...props} />;
}
