import { type Question, showConfirm } from './showConfirm';
import { useMounted } from './useMounted';

/** Returns a function that asks `question` and then runs `act`, unless the screen was closed meanwhile. */
export function useConfirm() {
  const isMounted = useMounted();
  return (question: Question, act: () => void) => {
    if (!isMounted.current) return;
    void showConfirm(question).then((isAgreed) => {
      if (isAgreed && isMounted.current) act();
    });
  };
}
