import { useEffect, useEffectEvent, useRef } from 'react';

type View = {
  /** Nothing hides the view from the user. */
  isInFront: boolean;
  /** The view can change: it has loaded, and no editor was opened from it. */
  isFree: boolean;
};

/**
 * For what comes by itself, such as the end of earlier work: an event never changes the view in front, which follows
 * when the user comes back to it. Until then the sticky event waits, because nobody listens. What he does himself,
 * such as tapping a notification, still leads there: listen to that directly.
 */
export function useEventOnReturn<T>(
  listen: (listener: (event: T) => void) => () => void,
  follow: (event: T) => void,
  { isInFront, isFree }: View,
) {
  const isSeen = useRef(false);
  const followNow = useEffectEvent(follow);
  useEffect(() => {
    if (!isInFront) isSeen.current = false;
    if (!isFree || isSeen.current) return;
    isSeen.current = isInFront;
    const stop = listen((event) => followNow(event));
    if (isInFront) stop();
    return stop;
  }, [listen, isInFront, isFree]);
}
