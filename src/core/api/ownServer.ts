import { setSecureItem } from '@/platform/store/secureStore';
import { createEvent } from '../events/createEvent';
import { deleteMigratedSecureItem } from '../session/migratedSecureItem';
import { useAuth } from '../session/useAuth';
import { invalidateResolveUrl } from './mediaAddress';
import { invalidateBaseUrl, SERVER_OVERRIDE_KEY } from './serviceAddress';

/** A server that the user runs himself, instead of the one that the app was built for. */
export type OwnServer = { url: string; apiKey: string };

const changes = createEvent<[]>();
export const onServerChanged = changes.listen;

/**
 * Switches the app to another server, or back to the usual one. It signs out at the old server first, since
 * the new one must not get its tokens; drafts stay on the device until the user signs in there again.
 */
export async function changeServer(next: OwnServer | null): Promise<void> {
  await useAuth.getState().logout({ keepsDrafts: true });
  if (next) await setSecureItem(SERVER_OVERRIDE_KEY, JSON.stringify(next));
  else await deleteMigratedSecureItem(SERVER_OVERRIDE_KEY);
  invalidateBaseUrl();
  invalidateResolveUrl();
  changes.fire();
}
