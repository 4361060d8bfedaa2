import {
  type InvalidateOptions,
  type InvalidateQueryFilters,
  type MutationOptions,
  QueryClient,
  type QueryClientConfig,
  type QueryKey,
} from '@tanstack/react-query';
import { type AccountSession, assertAccountSession } from '../session/accountSession';
import { refetchAfterEvent } from './refetchOutdated';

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

  /**
   * Never cancels a load that is under way, as React Query would: one more follows it. With `cancelRefetch: false` the
   * running one will do.
   */
  override async invalidateQueries<Key extends QueryKey>(
    filters?: InvalidateQueryFilters<Key>,
    options?: InvalidateOptions,
  ) {
    if (options?.cancelRefetch === false) return super.invalidateQueries(filters, options);
    const cache = this.getQueryCache();
    const type = filters?.refetchType ?? filters?.type ?? 'active';
    const refetched = type === 'none' ? [] : cache.findAll({ ...filters, type });
    const invalidate = (query: (typeof refetched)[number]) => {
      const isRefetched = refetched.includes(query) && !query.isDisabled() && !query.isStatic();
      const run = () => query.fetch().catch(() => {});
      return refetchAfterEvent(query, isRefetched ? { pages: Infinity, run } : undefined);
    };
    await Promise.all(cache.findAll(filters).map(invalidate));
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
