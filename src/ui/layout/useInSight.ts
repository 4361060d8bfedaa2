import { useMounted } from '../useMounted';
import { useBackHandlerActiveRef } from './BackHandlerScope';

/** Tells at any later moment whether the user can see this component: it is neither gone nor behind another page. */
export function useInSight(): () => boolean {
  const isMounted = useMounted();
  const isInFront = useBackHandlerActiveRef();
  return () => isMounted.current && isInFront.current;
}
