import type { TestAccount } from '../../service/testing/testAccount';
import type { AccountData } from '../../service/world';
import type { User } from './User';

/** What a user does, and what must be true afterwards, whatever request has failed on the way. */
export type Journey = {
  /** The data of the account; by default VK and three communities are connected. */
  data?: () => AccountData;
  /** What has happened on other devices before. */
  before?: (account: TestAccount) => Promise<unknown>;
  startsSignedOut?: boolean;
  /** The journey deletes the account, so the user can't sign in again. */
  endsAccount?: boolean;
  /** From the start of the app to the screen with the button. Repeated after the app was killed. */
  open: (user: User) => Promise<void>;
  /** Presses the button that is tested, and answers its questions. Repeated when the app offers a retry. */
  press: (user: User) => Promise<void>;
  /** True when the app shows that all is done, by a toast or on the screen. */
  done: (user: User) => Promise<boolean>;
  /** Checks the data on the service; throws when it isn't what the user wanted. */
  truth: (user: User) => Promise<void>;
  /** What another device or a colleague may do meanwhile without changing the result of `truth`. */
  others?: Record<string, (user: User) => Promise<unknown>>;
};
