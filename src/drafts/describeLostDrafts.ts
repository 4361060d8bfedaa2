import { findDraftKeys } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { pluralize } from '@/ui/format/formatNumber';
import { draftKinds, POST } from './draftKinds';
import { readDrafts } from './draftStore';

/** Says which drafts a sign-out deletes from this phone; empty when there are none. */
export async function describeLostDrafts(): Promise<string> {
  const keys = await findDraftKeys(useAuth.getState().accessToken).catch(() => []);
  const left = Object.entries(draftKinds).flatMap(([kind, name]) =>
    keys.filter((key) => key.startsWith(`unsaved:${kind}:`)).map((key) => ({ key, name })),
  );
  const posts = left.filter(({ name }) => name === POST);
  const works = posts.map(({ key }) => readDrafts({ key, isCurrent: () => true }));
  const count = (await Promise.all(works)).flat().length;
  const lost = [
    count > 0 && pluralize(count, 'пост', 'поста', 'постов'),
    ...left.map(({ name }) => name !== POST && name),
  ].filter(Boolean);
  return lost.length > 0
    ? `Несохранённое на этом телефоне удалится: ${lost.join(', ').replace(/, ([^,]*)$/, ' и $1')}.`
    : '';
}
