import { createEvent } from '../events/createEvent';
import type { AccountSession } from './accountSession';

/** Fired after each sign-in, and after a stored one was restored at the start. */
const signedIn = createEvent<[session: AccountSession]>();
export const onSignedIn = signedIn.listen;
export const fireSignedIn = signedIn.fire;

export type SignOut = {
  accessToken: string | null;
  /** The service has rejected the tokens; the user didn't ask to sign out. */
  isForced: boolean;
  /** Keeps the drafts on the device, because the same user is expected back. */
  keepsDrafts: boolean;
};

const signedOut = createEvent<[left: SignOut]>();
export const onSignedOut = signedOut.listen;
export const fireSignedOut = signedOut.fire;
