import { createBus } from '../events/createBus';
import type { AccountSession } from './accountSession';

/** Fired after each sign-in, a restored one included, once it is stored on the device. */
const signedIn = createBus<[session: AccountSession]>();
export const onSignedIn = signedIn.listen;
export const fireSignedIn = signedIn.fire;

export type SignOut = {
  accessToken: string | null;
  /** The service no longer takes the sign-in; the user has chosen nothing. */
  isForced: boolean;
  /** The same person is expected back: what is unsaved stays on the device. */
  keepsUnsaved: boolean;
};

/** Fired with what the account has left behind. */
const signedOut = createBus<[left: SignOut]>();
export const onSignedOut = signedOut.listen;
export const fireSignedOut = signedOut.fire;
