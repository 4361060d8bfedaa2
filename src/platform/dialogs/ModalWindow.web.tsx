import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { Modal } from 'react-native';
import { onHardwareBack } from '@/platform/screen/hardwareBack';
import { getReaderPlace, type ReaderPlace, returnReader } from '@/platform/screen/readerFocus';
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

  // A phone gives the focus back to what had it before a window; the browser's Modal doesn't.
  const place = useRef<ReaderPlace>([]);
  useLayoutEffect(() => {
    if (visible) place.current = getReaderPlace();
  }, [visible]);
  useEffect(() => {
    if (visible) return () => returnReader(place.current);
  }, [visible]);

  return <Modal {...rest} visible={visible} />;
}
