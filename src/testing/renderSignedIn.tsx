import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { queryClient } from '@/core/cache/sessionCache';

type Wrapper = (props: { children: ReactNode }) => ReactNode;

/** Renders a hook with the React Query cache of the signed-in account; `Inside` adds more providers. */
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
  // State may change outside `act`, because real replies arrive at any time.
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  return { ...screen, cache };
}
