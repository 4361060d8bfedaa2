import { useEffect, useEffectEvent } from 'react';
import { onHardwareBack } from '@/platform/screen/back';

type Props = { onBack: () => boolean };

/** Stands before the screens in the tree, so that its listener is the oldest and is asked last. */
export function AppTabBackHandler({ onBack }: Props) {
  const step = useEffectEvent(onBack);
  useEffect(() => onHardwareBack(() => step()), []);
  return null;
}
