import { findCommunity } from '@/core/community/findCommunity';
import { quotedName } from '@/core/community/quotedName';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { GroupDraft, SettingsForm } from '@/core/settings/settingsForm';
import { showAlert } from '@/platform/dialogs/alert';
import { communityName } from '@/records/settings/communityName';
import type { Edits } from '@/ui/form/createRecordForm';

/** Says so when a community that was removed elsewhere takes along what the user had changed in it. */
export function tellOfLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>) {
  const names = lostEdits(now, before).map((group) => quotedName(communityName(group)));
  if (names.length === 0) return;
  showAlert(
    `${names.join(', ')} больше нет в Razude`,
    'Сообщество удалили, поэтому ваши правки в нём не сохранены. Если оно ещё нужно, добавьте его снова.',
  );
}

function lostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>): GroupDraft[] {
  const [record] = before.bases;
  // Only a newer record takes something away that the user hasn't.
  if (now.bases[0] === record) return [];
  return before.value.groups.filter((group) => {
    const stored = findCommunity(record.groups, group.group_id);
    return (
      stored && !isDeepEqual(stored, group) && !findCommunity(now.value.groups, group.group_id)
    );
  });
}
