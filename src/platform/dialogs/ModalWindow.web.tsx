import { useEffect, useEffectEvent } from 'react';
import { Modal } from 'react-native';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import type { ModalWindowProps } from './ModalWindow';
import { useOpenWindow } from './openWindows';

export function ModalWindow({
  visible = true,
  onRequestClose,
  onNavigation = () => onRequestClose?.({} as never),
  ...rest
}: ModalWindowProps) {
  const close = useEffectEvent(() => onRequestClose?.({} as never));
  useOpenWindow(visible, onNavigation);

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
