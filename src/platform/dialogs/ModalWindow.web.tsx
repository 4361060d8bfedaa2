import { useEffect, useEffectEvent } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { useOpenWindow } from './openWindows';

export function ModalWindow({ visible = true, onRequestClose, ...rest }: ModalProps) {
  const close = useEffectEvent(() => onRequestClose?.({} as never));
  useOpenWindow(visible, () => onRequestClose?.({} as never));

  // The browser's Modal handles Escape at the same time as the screens below. It must do so before them.
  useEffect(() => {
    if (!visible) return;
    return onHardwareBack(() => {
      close();
      return true;
    });
  }, [visible]);

  return <Modal {...rest} visible={visible} />;
}
