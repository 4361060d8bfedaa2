import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/core/cache/sessionCache';

type Wrapper = (props: { children: ReactNode }) => ReactNode;

/** Runs hooks in the cache of the account that is signed in, inside the providers that they need besides. */
export async function renderSignedIn<T>(
  useIt: () => T,
  Inside: Wrapper = ({ children }) => children,
) {
  const cache = queryClient;
  const wrapper: Wrapper = ({ children }) => (
    <QueryClientProvider client={cache}>
      <Inside>{children}</Inside>
    </QueryClientProvider>
  );
  const screen = await renderHook(useIt, { wrapper });
  // Replies come whenever they come, as on a phone.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  return { ...screen, cache };
}
