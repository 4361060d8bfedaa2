import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import type { AccountSession } from '@/core/session/accountSession';
import { useAccountSession } from '@/core/session/useAccountSession';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import type { SharedGarageProfile } from '@/records/posts/sharedGarage';
import { getCachedItems } from '../garageList';
import { useGarageScope } from '../scope/GarageScopeContext';
import { type GarageScope, garageKey, garageProfileKey, scopeKey } from '../scope/garageScope';
import { getSharedGarageAccessSnapshot } from '../team/sharedGarageAccess';
import { sharedGarageApiLease } from '../team/withSharedGarageErrors';
import {
  assertGarageMutationCurrent,
  type GarageMutationContext,
  isGarageMutationLive,
} from './garageMutation';

type Handled = void | Promise<void>;

type GarageMutationHandlers<Reply, Input> = {
  mutationFn(input: Input, context: GarageMutationContext): Promise<Reply>;
  onSuccess?(reply: Reply, input: Input, context: GarageMutationContext): Handled;
  onError?(error: Error, input: Input, context: GarageMutationContext): Handled;
};

type GarageCallOptions<Reply> = {
  onSuccess?(reply: Reply): void;
  onError?(error: Error): void;
  onSettled?(): void;
};

type Call<Reply, Input> = GarageMutationContext & {
  input: Input;
  handlers: GarageMutationHandlers<Reply, Input>;
};

type MutationTarget = {
  scope: GarageScope;
  api: GarageApi;
  account: AccountSession;
  client: QueryClient;
};

/** The posts and rights at the moment when the user starts the write. */
function captureContext({ scope, api, account, client }: MutationTarget): GarageMutationContext {
  const key = garageKey(scope);
  const items = getCachedItems(client, scope);
  const lease = sharedGarageApiLease(api);
  if (scope.kind === 'personal' || !lease) return { scope, key, api, items, account };
  const profile = client.getQueryData<SharedGarageProfile>(garageProfileKey(scopeKey(scope)));
  const { adsForbidden } = getSharedGarageAccessSnapshot(lease);
  const adsAllowed = !adsForbidden && (profile?.ads_allowed ?? scope.adsAllowed);
  return {
    scope: { ...scope, adsAllowed },
    key,
    api,
    items,
    account,
    lease,
  };
}

/**
 * `useMutation` for every garage write. A write belongs to the garage, the account and the access it was
 * started under: once one of them has changed, it doesn't start, and its callbacks are not called.
 */
export function useGarageMutation<Reply, Input = void>(
  handlers: GarageMutationHandlers<Reply, Input>,
) {
  type ThisCall = Call<Reply, Input>;
  const client = useQueryClient();
  const target = {
    scope: useGarageScope(),
    api: useGarageApi(),
    account: useAccountSession(),
    client,
  };
  const mutation = useMutation<Reply, Error, ThisCall>({
    // React Query would keep the variables, which hold the posts of a garage that may be a team's.
    gcTime: 0,
    mutationFn: async (call) => {
      assertGarageMutationCurrent(call);
      return call.handlers.mutationFn(call.input, call);
    },
    onSuccess: (reply, call) => {
      if (isGarageMutationLive(call)) return call.handlers.onSuccess?.(reply, call.input, call);
    },
    onError: (error, call) => {
      if (isGarageMutationLive(call)) return call.handlers.onError?.(error, call.input, call);
    },
  });

  const start = (input: Input, options: GarageCallOptions<Reply> = {}) => {
    const call: ThisCall = { ...captureContext(target), input, handlers };
    return mutation.mutateAsync(call, {
      onSuccess: (reply) => {
        if (isGarageMutationLive(call)) options.onSuccess?.(reply);
      },
      onError: (error) => {
        const isToldElsewhere = call.lease !== undefined && isCancel(error);
        if (isGarageMutationLive(call) && !isToldElsewhere) options.onError?.(error);
      },
      onSettled: () => {
        if (isGarageMutationLive(call)) options.onSettled?.();
      },
    });
  };
  // Rows and editors keep them for as long as the screen lives.
  const starters = useStableCallbacks({
    mutateAsync: start,
    mutate: (...args: Parameters<typeof start>) => {
      start(...args).catch(() => {});
    },
  });
  return { ...mutation, ...starters, variables: mutation.variables?.input };
}
