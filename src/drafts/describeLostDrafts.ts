import { findDraftKeys } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/format/formatNumber';
import { draftKinds, POST } from './draftKinds';

/** Says which drafts a sign-out deletes from this phone; empty when there are none. */
export async function describeLostDrafts(): Promise<string> {
  const keys = await findDraftKeys(useAuth.getState().accessToken).catch(() => []);
  const names = Object.entries(draftKinds).flatMap(([kind, name]) =>
    keys.filter((key) => key.startsWith(`unsaved:${kind}:`)).map(() => name),
  );
  const count = names.filter((name) => name === POST).length;
  const lost = [
    count > 0 && pluralize(count, 'пост', 'поста', 'постов'),
    ...new Set(names.filter((name) => name !== POST)),
  ].filter(Boolean);
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
