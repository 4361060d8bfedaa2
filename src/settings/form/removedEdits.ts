import { findCommunity } from '@/core/community/communityIds';
import type { GroupDraft } from '@/core/settings/settingsForm';
import { createSecureEditsStorage } from '@/drafts/createSecureEditsStorage';

const openStorage = () => createSecureEditsStorage<GroupDraft[]>('removed_communities');

const readGroups = async (storage: ReturnType<typeof openStorage>): Promise<GroupDraft[]> =>
  (await storage.read().catch(() => undefined))?.value ?? [];

/** Keeps what the user has edited in communities that another device has removed, until he adds them again. */
export async function keepRemovedEdits(removed: GroupDraft[]): Promise<void> {
  const storage = openStorage();
  const others = (await readGroups(storage)).filter(
    ({ group_id }) => !findCommunity(removed, group_id),
  );
  await storage.save({ value: [...others, ...removed], bases: [[]] });
}

/** The community as the user had edited it when it was removed; undefined when he had changed nothing. */
export async function takeRemovedEdits(groupId: string): Promise<GroupDraft | undefined> {
  const storage = openStorage();
  const groups = await readGroups(storage);
  const found = findCommunity(groups, groupId);
  if (!found) return undefined;
  const others = groups.filter((group) => group !== found);
  await (others.length > 0 ? storage.save({ value: others, bases: [[]] }) : storage.delete());
  return found;
}
