import { type QueryClient, useQuery } from '@tanstack/react-query';
import { getChangedFields } from '@/core/getChangedFields';
import { isDeepEqual } from '@/core/isDeepEqual';
import { accountStorageKey } from '@/core/session/accountSession';
import { runInAccountQueue } from '@/core/session/runInAccountQueue';
import { birthdayRecord, guardRecord, saveGroupRecord } from '@/core/settings/groupRecord';
import { changeSettings, saveSettings } from '@/core/settings/saveSettings';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  newGroupDraft,
} from '@/core/settings/settingsForm';
import { accountDraftStore, readDraft, replaceDraft } from '@/drafts/draftStore';
import { moveMessageDrafts } from '@/messages/data/messageDrafts';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { GroupEntry } from '@/records/settings/settings';
import { readGroup } from '@/records/settings/settingsReader';
import { readdress } from './readdress';

type Move = [shortName: string, number: string];

/** The moves under way: until the old entry of a community is gone, both of them greet and moderate. */
const getMark = () => accountStorageKey('@community_moves');
const unfinishedKey = ['unfinished-community-moves'];

const readMoves = async (mark: string): Promise<Move[]> =>
  JSON.parse((await getDeviceItem(mark)) ?? '[]');

/** Removes the mark of a move; `begun` puts it there. */
async function markMove(mark: string, shortName: string, begun?: Move) {
  const others = (await readMoves(mark)).filter(([name]) => name !== shortName);
  const moves = begun ? [...others, begun] : others;
  if (moves.length > 0) await setDeviceItem(mark, JSON.stringify(moves));
  else await deleteDeviceItem(mark);
}

/**
 * Stores a community by its number that was stored by its short name. Its entry goes last, when the one by the number
 * has everything: key, hashtags and bot, posts and parsers, the rules of the comment guard, greetings. So a failure
 * loses nothing, and `useUnfinishedMove` goes on from there.
 */
export const storeByNumber = (
  client: QueryClient,
  shortName: string,
  number: string,
): Promise<void> =>
  move(client, shortName, number).catch((error) => {
    void client.invalidateQueries({ queryKey: unfinishedKey });
    throw error;
  });

/** Finishes the moves that the end of the app or of the connection has cut off. */
export function useUnfinishedMove(): void {
  useQuery({
    queryKey: unfinishedKey,
    queryFn: async ({ client }) => {
      const problems: unknown[] = [];
      for (const [shortName, number] of await readMoves(getMark())) {
        await move(client, shortName, number).catch((error) => problems.push(error));
      }
      if (problems.length > 0) throw problems[0];
      return true;
    },
    staleTime: 0,
    meta: { silent: true },
  });
}

const move = (client: QueryClient, shortName: string, number: string) =>
  runInAccountQueue('community move', async () => {
    const mark = getMark();
    await markMove(mark, shortName, [shortName, number]);
    await moveEntry(client, shortName, number);
    await moveDrafts(shortName, number);
    await markMove(mark, shortName);
  });

async function moveEntry(client: QueryClient, shortName: string, number: string) {
  const isOld = ({ group_id }: { group_id: string }) => group_id === shortName;
  const isNew = ({ group_id }: { group_id: string }) => group_id === number;
  const blank = readGroup({ group_id: number }) as GroupEntry;
  const { groups } = await changeSettings((stored) => {
    const form = formFromServer(stored);
    const group = form.groups.find(isOld);
    if (!group) return {};
    assertNoConflict(blank, stored.groups.find(isOld), stored.groups.find(isNew));
    // The user may have added it by its number, too, and set up other things there.
    const present = form.groups.find(isNew);
    const own = present && getChangedFields<GroupDraft>(present, newGroupDraft(number));
    const others = form.groups.filter((each) => each !== present);
    const moved = { ...group, ...own, group_id: number };
    return buildSettingsPayload({ ...form, groups: [...others, moved] }, stored);
  });
  const old = groups.find(isOld);
  if (!old) return;
  await readdress(client, [{ group_id: number }]);
  await saveGroupRecord(client, guardRecord(number), (rules) =>
    isDeepEqual(rules, blank.comment_guard) ? old.comment_guard : rules,
  );
  await saveGroupRecord(client, birthdayRecord(number), (greetings) =>
    isDeepEqual(greetings, blank.birthday) ? old.birthday : greetings,
  );
  await saveSettings((form) => ({
    ...form,
    groups: form.groups.filter((group) => !isOld(group)),
  }));
}

/** Of two bots, or two lists of rules, only one could stay. */
function assertNoConflict(blank: GroupEntry, old?: GroupEntry, present?: GroupEntry) {
  // The service sets these by itself.
  const write = (part: unknown) =>
    JSON.parse(
      JSON.stringify(part, (key, value) => (['rev', 'anchor'].includes(key) ? null : value)),
    );
  const isConflict = (['hashtags', 'bot', 'comment_guard', 'birthday'] as const).some((part) => {
    const [none, one, other] = [blank, old, present].map((entry) => write(entry?.[part] ?? null));
    return ![none, one].some((value) => isDeepEqual(value, other)) && !isDeepEqual(one, none);
  });
  if (present && isConflict) throw new Error(TWICE_TEXT);
}

const TWICE_TEXT = 'Сообщество добавлено дважды. Удалите лишнее: Настройки → Сообщества VK';

/** What was typed for it and isn't saved or sent yet. */
async function moveDrafts(shortName: string, number: string) {
  await moveMessageDrafts(shortName, number);
  for (const kind of ['bot', 'guard', 'birthday', 'cover'] as const) {
    const store = accountDraftStore(kind);
    const draft = await readDraft(store, shortName);
    // What was typed for the entry by its number stays.
    if (draft && !(await readDraft(store, number)))
      await replaceDraft(store, shortName, { ...draft, id: number });
  }
}
