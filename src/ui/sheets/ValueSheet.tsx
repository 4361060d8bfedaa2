import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import { AppBottomSheet, type BottomSheetHandle, type BottomSheetProps } from './AppBottomSheet';

export type ValueSheetProps<T> = Omit<
  BottomSheetProps,
  'ref' | 'children' | 'onClosing' | 'onDismiss'
> & {
  /** What the sheet is about, such as one post: it is open while there is one. */
  value: T | null | undefined;
  /** The user has closed the sheet: the caller takes the value away. */
  onClose: () => void;
};

/** A sheet that belongs to one chosen thing: `<ValueSheet value={post} onClose={…}>{(post) => …}</ValueSheet>`. */
export function ValueSheet<T>({
  value,
  onClose,
  children,
  ...sheet
}: ValueSheetProps<T> & { children: (value: T) => ReactNode }) {
  const ref = useRef<BottomSheetHandle>(null);
  const isOpen = value !== null && value !== undefined;

  useEffect(() => {
    if (!isOpen) return;
    const opened = ref.current;
    opened?.present();
    return () => opened?.dismiss();
  }, [isOpen]);

  const close = useEffectEvent(() => {
    if (isOpen) onClose();
  });
  // The next value came while the sheet was still on its way down.
  const reopen = useEffectEvent(() => {
    if (isOpen) ref.current?.present();
  });

  // What it showed stays readable while it slides away.
  const [shown, setShown] = useState(value);
  if (isOpen && value !== shown) setShown(value);

  return (
    <AppBottomSheet {...sheet} ref={ref} onClosing={() => close()} onDismiss={() => reopen()}>
      {shown !== null && shown !== undefined && children(shown)}
    </AppBottomSheet>
  );
}
