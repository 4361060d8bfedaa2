import { CanceledError } from 'axios';
import {
  type AccountSession,
  assertAccountSession,
  isAccountSessionCurrent,
} from '@/core/session/accountSession';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageItem } from '@/records/posts/garage';
import { garageItemEditable } from '../scope/garageRights';
import type { GarageScope, garageKey } from '../scope/garageScope';
import { isSharedGarageLeaseCurrent } from '../team/sharedGarageAccess';
import type { SharedGarageLease } from '../team/sharedGarageLease';

/** The garage, account and access that a write was started under. */
export type GarageMutationContext = {
  readonly scope: GarageScope;
  readonly key: ReturnType<typeof garageKey>;
  readonly api: GarageApi;
  /** The posts as the user saw them at the start. */
  readonly items?: GarageItem[];
  readonly account: AccountSession;
  readonly lease?: SharedGarageLease;
};

/** False once the account or the access that the write belongs to has ended. */
export const isGarageMutationLive = ({ account, lease }: GarageMutationContext): boolean =>
  isAccountSessionCurrent(account) && (!lease || isSharedGarageLeaseCurrent(lease));

export function assertGarageMutationCurrent(context: GarageMutationContext): void {
  assertAccountSession(context.account);
  if (!isGarageMutationLive(context)) throw new CanceledError('Shared garage context changed');
}

/** The revision that the user saw, which a write of the item names; refuses what may not be written. */
export function garageMutationRevision(
  { scope, items }: GarageMutationContext,
  id: string,
  revision?: number,
): number | undefined {
  const item = items?.find((candidate) => candidate.id === id);
  const known = revision ?? item?.edit_rev;
  if (scope.kind === 'personal') return known;
  if (item && !garageItemEditable(scope, item)) {
    throw new Error('Запись доступна только для просмотра');
  }
  if (known === undefined) throw new Error('Обновите запись перед изменением');
  return known;
}
