import { CanceledError } from 'axios';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
} from '@/core/session/accountSession';

/** How long a screen may act for a team: until the account, the screen or the access goes. */
export type TeamLifetime = {
  readonly account: AccountSession;
  readonly signal: AbortSignal;
  close(): void;
  assert(): void;
};

export function createTeamLifetime(): TeamLifetime {
  const account = captureAccountSession();
  const controller = new AbortController();
  return {
    account,
    signal: controller.signal,
    close: () => controller.abort(),
    assert() {
      assertAccountSession(account);
      if (controller.signal.aborted) throw new CanceledError('Team context changed');
    },
  };
}
