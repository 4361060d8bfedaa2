import { createContext, type ReactNode, type RefObject, use, useLayoutEffect, useRef } from 'react';

const BackHandlerActive = createContext(true);

/** Switches off the back handling of screens that stay mounted while they are hidden. */
export function BackHandlerScope({ active, children }: { active: boolean; children: ReactNode }) {
  const isOuterActive = use(BackHandlerActive);
  return <BackHandlerActive value={active && isOuterActive}>{children}</BackHandlerActive>;
}

/** For listeners to the back button: while it is false, they must ignore the press. */
export function useBackHandlerActiveRef(): Readonly<RefObject<boolean>> {
  const isActive = use(BackHandlerActive);
  const ref = useRef(isActive);
  useLayoutEffect(() => {
    ref.current = isActive;
  }, [isActive]);
  return ref;
}

/** False while the component is mounted but hidden behind another tab or overlay. */
export const useIsInFront = () => use(BackHandlerActive);
