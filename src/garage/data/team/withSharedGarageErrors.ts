import type { QueryClient } from '@tanstack/react-query';
import { CanceledError, isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { revokeSharedGarageScope } from './revokeSharedGarageScope';
import {
  clearSharedGarageOverrides,
  getSharedGarageAccessSnapshot,
  isSharedGarageLeaseCurrent,
  reportSharedGarageEvent,
  setSharedGarageOverride,
} from './sharedGarageAccess';
import type { SharedGarageLease } from './sharedGarageLease';
import { classifyRefusal } from './sharedGarageRefusal';

/** Somebody has deleted the item. The user has been told, so it counts as a cancellation. */
export class ContentGoneError extends CanceledError<unknown> {
  constructor() {
    super('Shared garage content unavailable');
  }
}

type Operation = (...args: unknown[]) => Promise<unknown>;

const leases = new WeakMap<object, SharedGarageLease>();

/** The lease that a team's client works under; none for one's own garage. */
export function sharedGarageApiLease(api: Partial<GarageApi>): SharedGarageLease | undefined {
  return leases.get(api);
}

const ITEM_OPERATIONS = ['get', 'getFresh', 'patch', 'remove', 'sendNow', 'retry'];

function findItemId(name: string, [first]: unknown[]): string | undefined {
  if (typeof first === 'string') return ITEM_OPERATIONS.includes(name) ? first : undefined;
  const id = (first as { garage_item_id?: unknown } | undefined)?.garage_item_id;
  return typeof id === 'string' ? id : undefined;
}

/**
 * Ties every call to the lease it was made under: replies that come after its end are dropped, and a refusal that
 * concerns the whole garage is carried out and told once, here.
 */
export function withSharedGarageErrors(
  api: GarageApi,
  lease: SharedGarageLease,
  client: QueryClient,
): GarageApi {
  const wrap =
    (name: string, operation: Operation): Operation =>
    async (...args) => {
      const assertCurrent = () => {
        if (!isSharedGarageLeaseCurrent(lease)) {
          throw new CanceledError('Shared garage context changed');
        }
      };
      assertCurrent();
      const { overrideSequence } = getSharedGarageAccessSnapshot(lease);
      let reply: unknown;
      try {
        reply = await operation(...args);
      } catch (error) {
        assertCurrent();
        throw applyRefusal(error, name, findItemId(name, args));
      }
      assertCurrent();
      if (name === 'profile') clearSharedGarageOverrides(lease, overrideSequence);
      return reply;
    };

  /** Does what the refusal asks for and returns the error that the caller gets. */
  function applyRefusal(error: unknown, name: string, itemId: string | undefined): unknown {
    const refusal = isCancel(error) ? undefined : classifyRefusal(error);
    if (!refusal) return error;
    const detail = extractErrorMessage(error);
    const reload = (family: string) =>
      void client.invalidateQueries({ queryKey: [family, lease.scopeKey] });

    if (refusal === 'access-ended') {
      revokeSharedGarageScope(lease, client, { reason: 'access', detail });
      return new CanceledError('Shared garage access revoked');
    }
    if (refusal === 'use-personal') {
      revokeSharedGarageScope(lease, client, { reason: 'silent' });
      return new CanceledError('Shared garage unavailable');
    }
    if (refusal === 'content-gone') {
      // Whoever only looks whether the item is still there tells the user himself what follows.
      const isTold = name !== 'getFresh';
      const type = 'content-unavailable';
      reportSharedGarageEvent(lease, { type, detail: isTold ? detail : undefined, itemId });
      reload('garage');
      return new ContentGoneError();
    }
    if (refusal === 'no-ads') {
      setSharedGarageOverride(lease, 'ads');
      if (name !== 'profile') reload('garage-profile');
      reload('garage');
    }
    reportSharedGarageEvent(lease, { type: 'detail', detail, itemId });
    return new CanceledError('Shared garage error handled');
  }

  const { scopeKey, ...operations } = api;
  const wrapped = Object.fromEntries(
    Object.entries(operations).map(([name, run]) => [name, wrap(name, run as Operation)]),
  ) as unknown as GarageApi;
  wrapped.scopeKey = scopeKey;
  leases.set(wrapped, lease);
  return wrapped;
}
