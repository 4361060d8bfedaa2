import { Modal, type ModalProps } from 'react-native';

/** A window above everything else. It takes the back press first and hands it to `onRequestClose`. */
export function ModalWindow(props: ModalProps) {
  return <Modal statusBarTranslucent navigationBarTranslucent {...props} />;
}
