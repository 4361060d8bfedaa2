import { useEffect, useEffectEvent } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { onHardwareBack } from '@/platform/screen/back';

export function ModalWindow({ visible = true, onRequestClose, ...rest }: ModalProps) {
  const close = useEffectEvent(() => onRequestClose?.({} as never));

  // The browser's Modal listens to the Escape key by itself, beside the screens below, not before them.
  useEffect(() => {
    if (!visible) return;
    return onHardwareBack(() => {
      close();
      return true;
    });
  }, [visible]);

  return <Modal {...rest} visible={visible} />;
}
