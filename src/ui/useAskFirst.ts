import { askWhether, type Question } from './askWhether';
import { useMounted } from './useMounted';

/** Returns what runs `act` once the user has agreed, if the screen that asked is still there by then. */
export function useAskFirst() {
  const isMounted = useMounted();
  return (question: Question, act: () => void) =>
    void askWhether(question).then((isAgreed) => {
      if (isAgreed && isMounted.current) act();
    });
}
