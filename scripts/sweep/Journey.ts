import type { TestAccount } from '../../service/testing/testAccount';
import type { AccountData } from '../../service/world';
import type { User } from './User';

/** What a user does, and what must be true afterwards whatever went wrong on the way. */
export type Journey = {
  /** What the account starts with: VK and three communities, unless said otherwise. */
  data?: () => AccountData;
  /** What happened on other devices before. */
  before?: (account: TestAccount) => Promise<unknown>;
  startsSignedOut?: boolean;
  /** Afterwards there is nobody to sign in as. */
  endsAccount?: boolean;
  /** The way to the press, from the start of the app. It is gone again after the app was killed. */
  open: (user: User) => Promise<void>;
  /** The press that matters, with its questions answered. It is repeated when the app asks for it. */
  press: (user: User) => Promise<void>;
  /** What the app says once all is done: a notice, or something on the screen. */
  done: (user: User) => Promise<boolean>;
  /** Throws when the service holds anything but what the user wanted. */
  truth: (user: User) => Promise<void>;
  /** What another device or a colleague may do in between, without making `truth` wrong. */
  others?: Record<string, (user: User) => Promise<unknown>>;
};
