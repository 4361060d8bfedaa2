import type { AccountSession } from '@/core/session/accountSession';

/** The right to work in a team's garage, as one grant gave it. Compared by its fields. */
export type SharedGarageLease = {
  readonly scopeKey: string;
  readonly account: AccountSession;
  readonly epoch: number;
};

export function leaseKey({ scopeKey, account, epoch }: SharedGarageLease): string {
  return [account.id, account.generation, scopeKey, epoch].join(':');
}
