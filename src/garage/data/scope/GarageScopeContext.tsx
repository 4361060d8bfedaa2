import { createContext, type ReactNode, useContext, useState } from 'react';
import { type GarageScope, PERSONAL_SCOPE, sameScope } from './garageScope';

const GarageScopeContext = createContext<GarageScope>(PERSONAL_SCOPE);

export function GarageScopeProvider({
  scope,
  children,
}: {
  scope: GarageScope;
  children: ReactNode;
}) {
  // Effects and memoized clients depend on the object's identity: an equal scope must not replace it.
  const [handed, setHanded] = useState(scope);
  const current = sameScope(handed, scope) ? handed : scope;
  if (current !== handed) setHanded(current);
  return <GarageScopeContext.Provider value={current}>{children}</GarageScopeContext.Provider>;
}

export function useGarageScope(): GarageScope {
  return useContext(GarageScopeContext);
}
