import { isSame } from '@/core/isSame';
import { entryOf } from '@/core/settings/settingsBody';
import type { GroupDraft, SettingsForm } from '@/core/settings/settingsForm';
import { showAlert } from '@/platform/dialogs/alert';
import type { Edits } from '@/ui/form/createRecordForm';

/** Says so when a community that was removed elsewhere takes along what the user had changed in it. */
export function tellOfLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>) {
  const names = lostEdits(now, before).map((group) => `«${group.display_name || group.group_id}»`);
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
    const stored = entryOf(record.groups, group);
    return stored && !isSame(stored, group) && !entryOf(now.value.groups, group);
  });
}
