import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/core/cache/sessionCache';

/** Runs hooks in the cache of the account that is signed in. */
export async function renderSignedIn<T>(useIt: () => T) {
  const cache = queryClient;
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={cache}>{children}</QueryClientProvider>
  );
  const screen = await renderHook(useIt, { wrapper });
  // Replies come whenever they come, as on a phone.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  return { ...screen, cache };
}
