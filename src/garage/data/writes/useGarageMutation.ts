import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useLayoutEffect, useRef, useState } from 'react';
import type { AccountSession } from '@/core/session/accountSession';
import { useAccountSession } from '@/core/session/useAccountSession';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import type { SharedGarageProfile } from '@/records/posts/sharedGarage';
import { loadedItems } from '../garageList';
import { useGarageScope } from '../scope/GarageScopeContext';
import { type GarageScope, garageKey, scopeKey } from '../scope/garageScope';
import { getSharedGarageAccessSnapshot } from '../team/sharedGarageAccess';
import { captureSharedGarageView } from '../team/sharedGarageViews';
import { sharedGarageApiLease } from '../team/withSharedGarageErrors';
import {
  assertGarageMutationCurrent,
  type GarageMutationContext,
  isGarageMutationLive,
} from './garageMutation';

type Late = void | Promise<void>;

export type GarageMutationHandlers<Reply, Input> = {
  mutationFn(input: Input, context: GarageMutationContext): Promise<Reply>;
  onSuccess?(reply: Reply, input: Input, context: GarageMutationContext): Late;
  onError?(error: Error, input: Input, context: GarageMutationContext): Late;
};

export type GarageCallOptions<Reply> = {
  onSuccess?(reply: Reply): void;
  onError?(error: Error): void;
  onSettled?(): void;
};

type Call<Reply, Input> = GarageMutationContext & {
  input: Input;
  handlers: GarageMutationHandlers<Reply, Input>;
};

type Place = { scope: GarageScope; api: GarageApi; account: AccountSession; client: QueryClient };

/** What the write is for, as things stand when the user starts it. */
function startContext({ scope, api, account, client }: Place): GarageMutationContext {
  const key = garageKey(scope);
  const items = loadedItems(client, scope);
  const lease = sharedGarageApiLease(api);
  if (scope.kind === 'personal' || !lease) return { scope, key, api, items, account };
  const profile = client.getQueryData<SharedGarageProfile>(['garage-profile', scopeKey(scope)]);
  const { adsForbidden } = getSharedGarageAccessSnapshot(lease);
  const adsAllowed = !adsForbidden && (profile?.ads_allowed ?? scope.adsAllowed);
  return {
    scope: { ...scope, adsAllowed },
    key,
    api,
    items,
    account,
    lease,
    view: captureSharedGarageView(lease),
  };
}

/**
 * The frame of every garage write. A write belongs to the garage, the account and the right it was
 * started under: once these are gone it does not start, and tells nobody how it ended.
 */
export function useGarageMutation<Reply, Input = void>(
  handlers: GarageMutationHandlers<Reply, Input>,
) {
  type ThisCall = Call<Reply, Input>;
  const client = useQueryClient();
  const place = {
    scope: useGarageScope(),
    api: useGarageApi(),
    account: useAccountSession(),
    client,
  };
  const latest = useRef({ place, handlers });
  useLayoutEffect(() => {
    latest.current = { place, handlers };
  });

  const mutation = useMutation<Reply, Error, ThisCall>({
    // The record of a write holds the items of its garage, which may be a team's.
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
    const { place, handlers } = latest.current;
    const call: ThisCall = { ...startContext(place), input, handlers };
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
  // Rows and editors keep these for as long as the screen lives.
  const [starters] = useState(() => ({
    mutateAsync: start,
    mutate: (...args: Parameters<typeof start>) => {
      start(...args).catch(() => {});
    },
  }));
  return { ...mutation, ...starters, variables: mutation.variables?.input };
}
