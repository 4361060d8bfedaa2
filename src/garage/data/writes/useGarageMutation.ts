import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useLayoutEffect, useRef, useState } from 'react';
import { type AccountSession, assertAccountSession } from '@/core/session/accountSession';
import { useAccountSession } from '@/core/session/useAccountSession';
import type { SharedGarageProfile } from '@/records/sharedGarage';
import type { GarageApi } from '../GarageApi';
import type { GarageListData } from '../garageList';
import { itemsOf } from '../garageListChange';
import { useGarageScope } from '../scope/GarageScopeContext';
import { type GarageScope, garageKey, scopeKey } from '../scope/garageScope';
import { purgeSharedGarageScopeCache } from '../shared/revokeSharedGarageScope';
import { getSharedGarageAccessSnapshot } from '../shared/sharedGarageAccess';
import { captureSharedGarageView } from '../shared/sharedGarageViews';
import { sharedGarageApiLease } from '../shared/withSharedGarageErrors';
import { useGarageApi } from '../useGarageApi';
import {
  assertGarageMutationCurrent,
  type GarageMutationContext,
  garageContextChanged,
  isGarageListLive,
  isGarageMutationLive,
} from './garageMutation';

type Late = void | Promise<void>;

export type GarageMutationHandlers<Reply, Input, Ahead> = {
  mutationFn(input: Input, context: GarageMutationContext): Promise<Reply>;
  /** Shows the expected result at once; what it returns goes to the later handlers. */
  onMutate?(input: Input, context: GarageMutationContext): Promise<Ahead | undefined>;
  onSuccess?(
    reply: Reply,
    input: Input,
    ahead: Ahead | undefined,
    context: GarageMutationContext,
  ): Late;
  onError?(
    error: Error,
    input: Input,
    ahead: Ahead | undefined,
    context: GarageMutationContext,
  ): Late;
  onSettled?(
    reply: Reply | undefined,
    error: Error | null,
    input: Input,
    ahead: Ahead | undefined,
    context: GarageMutationContext,
  ): Late;
};

export type GarageCallOptions<Reply, Input, Ahead> = {
  onSuccess?(reply: Reply, input: Input, ahead: Ahead | undefined): void;
  onError?(error: Error, input: Input, ahead: Ahead | undefined): void;
  onSettled?(
    reply: Reply | undefined,
    error: Error | null,
    input: Input,
    ahead: Ahead | undefined,
  ): void;
};

type Call<Reply, Input, Ahead> = GarageMutationContext & {
  input: Input;
  handlers: GarageMutationHandlers<Reply, Input, Ahead>;
};

type Place = { scope: GarageScope; api: GarageApi; account: AccountSession; client: QueryClient };

/** What the write is for, as things stand when the user starts it. */
function startContext({ scope, api, account, client }: Place): GarageMutationContext {
  const key = garageKey(scope);
  const lease = sharedGarageApiLease(api);
  if (scope.kind === 'personal' || !lease) return { scope, key, api, account };
  const list = client.getQueryData<GarageListData>(key);
  const profile = client.getQueryData<SharedGarageProfile>(['garage-profile', scopeKey(scope)]);
  const { adsForbidden } = getSharedGarageAccessSnapshot(lease);
  const adsAllowed = !adsForbidden && (profile?.ads_allowed ?? scope.adsAllowed);
  return {
    scope: { ...scope, adsAllowed },
    key,
    api,
    items: list && itemsOf(list),
    account,
    lease,
    view: captureSharedGarageView(lease),
  };
}

/**
 * The frame of every garage write. A write belongs to the garage, the account and the right it was
 * started under: once these are gone it neither starts nor touches what the user sees now.
 */
export function useGarageMutation<Reply, Input = void, Ahead = unknown>(
  handlers: GarageMutationHandlers<Reply, Input, Ahead>,
) {
  type ThisCall = Call<Reply, Input, Ahead>;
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

  const isSomewhereLive = (call: ThisCall) =>
    isGarageMutationLive(call) || isGarageListLive(client, call);

  const mutation = useMutation<Reply, Error, ThisCall, Ahead | undefined>({
    // The record of a write holds the items of its garage, which may be a team's.
    gcTime: 0,
    onMutate: async (call) => {
      assertGarageMutationCurrent(call);
      const ahead = await call.handlers.onMutate?.(call.input, call);
      assertAccountSession(call.account);
      if (isSomewhereLive(call)) return ahead;
      // The optimistic write may have brought back what the end of access had removed.
      if (call.lease && getSharedGarageAccessSnapshot(call.lease).revoked) {
        purgeSharedGarageScopeCache(call.lease, client);
      }
      throw garageContextChanged();
    },
    mutationFn: async (call) => {
      assertGarageMutationCurrent(call);
      return call.handlers.mutationFn(call.input, call);
    },
    onSuccess: (reply, call, ahead) => {
      if (!isGarageMutationLive(call)) return;
      return call.handlers.onSuccess?.(reply, call.input, ahead, call);
    },
    onError: (error, call, ahead) => {
      if (!isSomewhereLive(call)) return;
      return call.handlers.onError?.(error, call.input, ahead, call);
    },
    onSettled: (reply, error, call, ahead) => {
      if (!isSomewhereLive(call)) return;
      return call.handlers.onSettled?.(reply, error, call.input, ahead, call);
    },
  });

  const start = (input: Input, options: GarageCallOptions<Reply, Input, Ahead> = {}) => {
    const { place, handlers } = latest.current;
    const call: ThisCall = { ...startContext(place), input, handlers };
    return mutation.mutateAsync(call, {
      onSuccess: (reply, _call, ahead) => {
        if (isGarageMutationLive(call)) options.onSuccess?.(reply, input, ahead);
      },
      onError: (error, _call, ahead) => {
        const isToldElsewhere = call.lease !== undefined && isCancel(error);
        if (isGarageMutationLive(call) && !isToldElsewhere) options.onError?.(error, input, ahead);
      },
      onSettled: (reply, error, _call, ahead) => {
        if (isGarageMutationLive(call)) options.onSettled?.(reply, error, input, ahead);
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
