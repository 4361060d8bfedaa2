import { type Question, showConfirm } from '@/ui/showConfirm';
import { useMounted } from '@/ui/useMounted';
import { useGarageTabStore } from '../garageTabState';

/** Like `useConfirm`; while the question is open, the garage goes on showing the posts that it is about. */
export function useGarageQuestion() {
  const tab = useGarageTabStore();
  const isMounted = useMounted();
  return async (question: Question, act: () => void) => {
    if (!isMounted.current) return;
    tab.setState({ isAsking: true });
    const isAgreed = await showConfirm(question);
    if (isAgreed && isMounted.current) act();
    tab.setState({ isAsking: false });
  };
}
