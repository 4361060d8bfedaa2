import { setSecureItem } from '@/platform/store/secureStore';
import { createBus } from '../events/createBus';
import { deleteMovedSecureItem } from '../session/movedItem';
import { useAuth } from '../session/useAuth';
import { invalidateResolveUrl } from './mediaAddress';
import { invalidateBaseUrl, SERVER_OVERRIDE_KEY } from './serviceAddress';

/** Somebody's own server in place of the one that the app was built for. */
export type OwnServer = { url: string; apiKey: string };

const changes = createBus<[]>();
export const onServerChanged = changes.listen;

/**
 * Points the app at another server, or back at its usual one. No token may reach it, so the sign-in ends at
 * the old one first; what is unsaved waits on the device for whoever signs in there again.
 */
export async function changeServer(next: OwnServer | null): Promise<void> {
  await useAuth.getState().logout({ keepsUnsaved: true });
  if (next) await setSecureItem(SERVER_OVERRIDE_KEY, JSON.stringify(next));
  else await deleteMovedSecureItem(SERVER_OVERRIDE_KEY);
  invalidateBaseUrl();
  invalidateResolveUrl();
  changes.fire();
}
