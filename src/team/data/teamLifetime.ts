import { CanceledError } from 'axios';
import {
  type AccountSession,
  assertAccountSession,
  captureAccountSession,
} from '@/core/session/accountSession';

/** How long a client may act for a team: until the account or the access goes. What was begun outlives its page. */
export type TeamLifetime = {
  readonly account: AccountSession;
  close(): void;
  assert(): void;
};

export function createTeamLifetime(account = captureAccountSession()): TeamLifetime {
  let isClosed = false;
  return {
    account,
    close() {
      isClosed = true;
    },
    assert() {
      assertAccountSession(account);
      if (isClosed) throw new CanceledError('Team context changed');
    },
  };
}
