import type { AccountSession } from './accountSession';

type SignedIn = (session: AccountSession) => void;
type SignedOut = (accessToken: string | null, session: AccountSession) => void;

const signedIn = new Set<SignedIn>();
const signedOut = new Set<SignedOut>();

/** Called after each sign-in, a restored one included, once it is stored on the device. */
export function onSignedIn(listener: SignedIn): () => void {
  signedIn.add(listener);
  return () => {
    signedIn.delete(listener);
  };
}

/** Called with the access token of the account that left and the session that follows it. */
export function onSignedOut(listener: SignedOut): () => void {
  signedOut.add(listener);
  return () => {
    signedOut.delete(listener);
  };
}

export function fireSignedIn(session: AccountSession): void {
  for (const listener of [...signedIn]) listener(session);
}

export function fireSignedOut(accessToken: string | null, session: AccountSession): void {
  for (const listener of [...signedOut]) listener(accessToken, session);
}
