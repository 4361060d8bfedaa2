import { type Question, showConfirm } from './showConfirm';
import { useMounted } from './useMounted';

/** Returns what runs `act` once the user has agreed, if the screen that asked is still there by then. */
export function useConfirm() {
  const isMounted = useMounted();
  return (question: Question, act: () => void) =>
    void showConfirm(question).then((isAgreed) => {
      if (isAgreed && isMounted.current) act();
    });
}
