import { findCommunity } from '@/core/community/communityIds';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { accountDraftStore, readDraft, replaceDraft, type StoredDraft } from '@/drafts/draftStore';
import { communityName } from '@/records/settings/communityName';

type RemovedEdits = StoredDraft & { edits: { value: GroupDraft[] } };

async function open() {
  const store = accountDraftStore('removed_communities');
  const draft = (await readDraft(store, '')) as RemovedEdits | undefined;
  const save = (value: GroupDraft[]) => {
    const groupNames = value.map(communityName);
    const next: RemovedEdits = { id: '', media: { uploads: [] }, groupNames, edits: { value } };
    return replaceDraft(store, '', value.length > 0 ? next : undefined);
  };
  return { groups: draft?.edits.value ?? [], save };
}

/** Keeps what the user has edited in communities that another device has removed, until he adds them again. */
export async function keepRemovedEdits(removed: GroupDraft[]): Promise<void> {
  const { groups, save } = await open();
  const others = groups.filter(({ group_id }) => !findCommunity(removed, group_id));
  await save([...others, ...removed]);
}

/** The community as the user had edited it when it was removed; undefined when he had changed nothing. */
export async function takeRemovedEdits(groupId: string): Promise<GroupDraft | undefined> {
  const { groups, save } = await open();
  const found = findCommunity(groups, groupId);
  if (found) await save(groups.filter((group) => group !== found));
  return found;
}
