/*
 * Runs edit sessions against a test service, with an owner and an editor who share a garage. Each
 * test opens a post through one helper, edits the draft in the session's store, and then checks
 * what the session, the service or the shared garage events report.
 */
import { waitFor } from '@testing-library/react-native';
import {
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import type { GarageItem } from '@/records/posts/garage';
import { renderGarage, signInTestEditor } from '@/testing/testGarage';
import { testService } from '../../service/testing/testService';
import { useEditSession } from './useEditSession';

const service = testService();

async function openTeamPost() {
  const team = await signInTestEditor(service.url, ['Афиша']);
  const { items } = await team.editor.request<{ items: [GarageItem] }>(
    'GET',
    `${team.garage}/items`,
  );
  const [item] = items;
  // Each call renders the hook anew for the same item, so a second call acts as another tab on
  // that post.
  const open = async () => {
    const screen = await renderGarage(() => useEditSession(item), team.scope);
    return screen.result.current;
  };
  return { ...team, item, open, session: await open() };
}

test('a post of a team: the editor and the owner meet, and the editor keeps his words', async () => {
  const { owner, item, session } = await openTeamPost();
  const { draft } = session.store.getState();
  draft.text.edit('Афиша редактора');
  await owner.request('PATCH', `/garage/${item.id}`, { text: 'Афиша владельца', signed: true });
  expect(await session.save()).toBe(false);
  // The owner's PATCH raised the revision by one, so the save based on `item.edit_rev` is refused
  // and the conflict carries the newer revision.
  expect(session.store.getState().edit.conflict).toMatchObject({ rev: item.edit_rev + 1 });
  await session.keepOwn();
  expect(session.isUnsaved()).toBe(false);
  const stored = await owner.request('GET', `/garage/${item.id}`);
  // Keeping one's own version overrides only the text: `signed`, which the owner set and the
  // editor never touched, stays true.
  expect(stored).toMatchObject({ post_text: 'Афиша редактора', signed: true });
});

test('a post that two tabs show has one text, and each of its photos is uploaded once', async () => {
  const { open, session } = await openTeamPost();
  session.store.getState().draft.text.edit('Афиша на субботу');
  session.media.save({ uploads: [], address: 'https://example.com/one.jpg' });
  const other = await open();
  expect(other.media.read()).toEqual({ uploads: [] });
  session.media.save({ uploads: [] });
  other.store.getState().draft.text.edit('Афиша на воскресенье');
  expect(await other.save()).toBe(true);
  // The second tab's save also settles the first one, since both work on one draft.
  expect(session.isUnsaved()).toBe(false);
});

test('access that ends leaves the editor what he has written, and nothing that is saved', async () => {
  const events: SharedGarageEvent[] = [];
  const stop = subscribeSharedGarageEvents((event) => events.push(event));
  // The first text equals the one the post was created with, so nothing is unsaved and the result
  // is null. The second differs and must be handed back.
  for (const text of ['Афиша', 'Моя афиша']) {
    const { session, revoke } = await openTeamPost();
    session.store.getState().draft.text.edit(text);
    await revoke();
    await session.change({ signed: true });
    await waitFor(() => expect(events.at(-1)).toMatchObject({ type: 'revoke' }));
  }
  stop();
  const own = events.flatMap((event) => ('ownText' in event ? [event.ownText] : []));
  expect(own.map((text) => text || null)).toEqual([null, 'Моя афиша']);
});
