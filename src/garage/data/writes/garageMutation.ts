import type { Query, QueryClient } from '@tanstack/react-query';
import { CanceledError } from 'axios';
import {
  type AccountSession,
  assertAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import { inTurn } from '@/platform/inTurn';
import type { GarageItem } from '@/records/garage';
import type { GarageApi } from '../GarageApi';
import type { GarageListData } from '../garageList';
import { changeItems, undoChange } from '../garageListChange';
import { garageItemEditable } from '../scope/garageRights';
import type { GarageScope, garageKey } from '../scope/garageScope';
import { isSharedGarageLeaseCurrent } from '../shared/sharedGarageAccess';
import type { SharedGarageLease } from '../shared/sharedGarageLease';
import { isSharedGarageViewReplyCurrent } from '../shared/sharedGarageViews';

/** What a write was started for; it holds good for this and nothing else. */
export type GarageMutationContext = {
  readonly scope: GarageScope;
  readonly key: ReturnType<typeof garageKey>;
  readonly api: GarageApi;
  /** A team's items as they were listed at the start. */
  readonly items?: GarageItem[];
  readonly account: AccountSession;
  readonly lease?: SharedGarageLease;
  readonly view?: number;
};

/** How the list stood before and right after a write changed it ahead of the reply. */
export type GarageOptimisticContext = {
  readonly prev?: GarageListData;
  readonly written?: GarageListData;
  readonly optimisticQuery?: Query;
  readonly optimisticVersion?: number;
  readonly loadedAt?: number;
  /** The write stopped a load that somebody still waits for. */
  readonly reloadOwed?: boolean;
};

export type GarageAction = string | { id: string; rev?: number };

export const garageActionId = (action: GarageAction) =>
  typeof action === 'string' ? action : action.id;

export const garageActionRevision = (action: GarageAction) =>
  typeof action === 'string' ? undefined : action.rev;

const listEntry = (client: QueryClient, { key }: Pick<GarageMutationContext, 'key'>) =>
  client.getQueryCache().find({ queryKey: key, exact: true });

const isAccessCurrent = ({ account, lease }: GarageMutationContext) =>
  isAccountSessionCurrent(account) && (!lease || isSharedGarageLeaseCurrent(lease));

/** The screen that started the write still shows what it was started for. */
export function isGarageMutationLive(context: GarageMutationContext): boolean {
  const { lease, view } = context;
  return isAccessCurrent(context) && (!lease || isSharedGarageViewReplyCurrent(lease, view));
}

/** The list that the write changed is still there, whoever shows it. */
export function isGarageListLive(client: QueryClient, context: GarageMutationContext): boolean {
  return isAccessCurrent(context) && listEntry(client, context) !== undefined;
}

export const garageContextChanged = () => new CanceledError('Shared garage context changed');

export function assertGarageMutationCurrent(context: GarageMutationContext): void {
  assertAccountSession(context.account);
  if (!isGarageMutationLive(context)) throw garageContextChanged();
}

/** The revision that a write of the item has to name; refuses what may not be written. */
export function garageMutationRevision(
  { scope, items }: GarageMutationContext,
  id: string,
  revision?: number,
): number | undefined {
  if (scope.kind === 'personal') return revision;
  const item = items?.find((candidate) => candidate.id === id);
  if (item && !garageItemEditable(scope, item)) {
    throw new Error('Запись доступна только для просмотра');
  }
  const known = revision ?? item?.edit_rev;
  if (known === undefined) throw new Error('Обновите запись перед изменением');
  return known;
}

/** Runs after the item's earlier changes have ended, whatever their way through the network. */
export function inItemTurn<T>(
  context: GarageMutationContext,
  id: string,
  write: () => Promise<T>,
): Promise<T> {
  return inTurn(`garage-item:${id}`, async () => {
    assertGarageMutationCurrent(context);
    return write();
  });
}

export function garageOptimisticContext(
  client: QueryClient,
  context: GarageMutationContext,
  prev: GarageListData | undefined,
): GarageOptimisticContext {
  const entry = listEntry(client, context);
  return {
    prev,
    written: entry?.state.data as GarageListData | undefined,
    optimisticQuery: entry,
    optimisticVersion: entry?.state.dataUpdateCount,
    loadedAt: entry?.state.dataUpdatedAt,
  };
}

/** Nothing was written into the list since the optimistic write. */
export function isGarageListUntouched(
  client: QueryClient,
  context: GarageMutationContext,
  { optimisticQuery, optimisticVersion }: GarageOptimisticContext,
): boolean {
  const entry = listEntry(client, context);
  return entry === optimisticQuery && entry?.state.dataUpdateCount === optimisticVersion;
}

/** Writes into the loaded list, which stays as old as it was: only a load makes it fresh. */
export function writeGarageList(
  client: QueryClient,
  { key }: Pick<GarageMutationContext, 'key'>,
  change: (list: GarageListData) => GarageListData,
): void {
  client.setQueryData<GarageListData>(key, (list) => list && change(list), {
    updatedAt: client.getQueryState(key)?.dataUpdatedAt,
  });
}

/** Shows a write at once: `change` returns the item as expected, or nothing for one that goes. */
export async function changeGarageListAhead(
  client: QueryClient,
  context: GarageMutationContext,
  change: (item: GarageItem) => GarageItem | undefined,
): Promise<GarageOptimisticContext> {
  const { key } = context;
  const state = client.getQueryState(key);
  await client.cancelQueries({ queryKey: key });
  assertGarageMutationCurrent(context);
  const prev = client.getQueryData<GarageListData>(key);
  writeGarageList(client, context, (list) => changeItems(list, change));
  return {
    ...garageOptimisticContext(client, context, prev),
    reloadOwed: state?.fetchStatus === 'fetching' || state?.isInvalidated,
  };
}

/** Takes the optimistic write back, and nothing that came into the list after it. */
export function rollbackGarageMutation(
  client: QueryClient,
  context: GarageMutationContext,
  optimistic: GarageOptimisticContext | undefined,
): void {
  const { prev, written, optimisticQuery, loadedAt } = optimistic ?? {};
  if (!optimistic || !prev || !written || !isGarageListLive(client, context)) return;
  if (isGarageListUntouched(client, context, optimistic)) {
    writeGarageList(client, context, () => prev);
    return;
  }
  const entry = listEntry(client, context);
  if (entry !== optimisticQuery) return;
  const isReloaded = entry?.state.dataUpdatedAt !== loadedAt;
  writeGarageList(client, context, (list) => undoChange(list, { prev, written, isReloaded }));
}
