import { createBus } from '../events/createBus';
import type { AccountSession } from './accountSession';

/** Fired after each sign-in, a restored one included, once it is stored on the device. */
const signedIn = createBus<[session: AccountSession]>();
export const onSignedIn = signedIn.listen;
export const fireSignedIn = signedIn.fire;

/** Fired with the access token of the account that left and the session that follows it. */
const signedOut = createBus<[accessToken: string | null, session: AccountSession]>();
export const onSignedOut = signedOut.listen;
export const fireSignedOut = signedOut.fire;
