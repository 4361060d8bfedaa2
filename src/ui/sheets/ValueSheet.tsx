import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppBottomSheet, type BottomSheetHandle, type BottomSheetProps } from './AppBottomSheet';

export type ValueSheetProps<T> = Omit<
  BottomSheetProps,
  'ref' | 'children' | 'onClosing' | 'onDismiss'
> & {
  /** The subject of the sheet, such as a post: the sheet is open while it is set. */
  value: T | null | undefined;
  /** Called when the user closes the sheet; must reset `value`. */
  onClose: () => void;
};

/** A bottom sheet about one value: `<ValueSheet value={post} onClose={…}>{(post) => …}</ValueSheet>`. */
export function ValueSheet<T>({
  value,
  onClose,
  children,
  ...sheet
}: ValueSheetProps<T> & { children: (value: T) => ReactNode }) {
  const ref = useRef<BottomSheetHandle>(null);
  const isOpen = value !== null && value !== undefined;

  // The sheet of a page that goes away closes too, but not by the user: what he has typed into it stays a draft.
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  useEffect(() => {
    if (!isOpen) return;
    const opened = ref.current;
    opened?.present();
    return () => opened?.dismiss();
  }, [isOpen]);

  const close = useEffectEvent(() => {
    if (isOpen && !isGone.current) onClose();
  });
  // For a new value that was set during the closing animation.
  const reopen = useEffectEvent(() => {
    if (isOpen) ref.current?.present();
  });

  // Keeps the last value during the closing animation.
  const [shown, setShown] = useState(value);
  if (isOpen && value !== shown) setShown(value);

  return (
    <AppBottomSheet {...sheet} ref={ref} onClosing={() => close()} onDismiss={() => reopen()}>
      {shown !== null && shown !== undefined && children(shown)}
    </AppBottomSheet>
  );
}
