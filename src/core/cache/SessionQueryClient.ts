import { type MutationOptions, QueryClient, type QueryClientConfig } from '@tanstack/react-query';
import { type AccountSession, assertAccountSession } from '../session/accountSession';

declare module '@tanstack/react-query' {
  interface Register {
    mutationMeta: {
      /** No system notice of a failure. */
      silent?: boolean;
      /** The caller shows a failure itself, so that no toast tells of it. */
      callerTellsError?: boolean;
      /** Begins that toast, such as "Парсер не удалён". */
      errorTitle?: string;
    };
  }
}

/** The React Query client of one account session: its mutations fail once another account is signed in. */
export class SessionQueryClient extends QueryClient {
  constructor(
    readonly owner: AccountSession,
    config?: QueryClientConfig,
  ) {
    super(config);
  }

  // biome-ignore lint/suspicious/noExplicitAny: the signature of the method it overrides
  override defaultMutationOptions<T extends MutationOptions<any, any, any, any>>(options?: T): T {
    const defaulted = super.defaultMutationOptions(options);
    const run = defaulted.mutationFn;
    if (!run || options?._defaulted) return defaulted;
    return {
      ...defaulted,
      mutationFn: async (...args: Parameters<typeof run>) => {
        assertAccountSession(this.owner);
        const result = await run(...args);
        assertAccountSession(this.owner);
        return result;
      },
    };
  }
}
