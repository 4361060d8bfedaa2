import { createContext, type ReactNode, type RefObject, use, useLayoutEffect, useRef } from 'react';

const BackHandlerActive = createContext(true);

/** Switches off the back handling of screens that stay mounted while they are hidden. */
export function BackHandlerScope({ active, children }: { active: boolean; children: ReactNode }) {
  const isOuterActive = use(BackHandlerActive);
  return <BackHandlerActive value={active && isOuterActive}>{children}</BackHandlerActive>;
}

/** A back listener reads it when pressed, and reports the press as not handled while it is false. */
export function useBackHandlerActiveRef(): Readonly<RefObject<boolean>> {
  const isActive = use(BackHandlerActive);
  const ref = useRef(isActive);
  useLayoutEffect(() => {
    ref.current = isActive;
  }, [isActive]);
  return ref;
}

/** False while what draws it stays mounted behind another tab or layer. */
export const useIsInFront = () => use(BackHandlerActive);
