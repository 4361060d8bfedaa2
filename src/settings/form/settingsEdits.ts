import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { logFailure } from '@/core/errors/localLog';
import { isDeepEqual } from '@/core/isDeepEqual';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import type { EditsFormat } from '@/drafts/usePersistedRecordEdits';
import { showAlert } from '@/platform/dialogs/alert';
import { communityName } from '@/records/settings/communityName';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import type { Edits } from '@/ui/form/createRecordForm';
import { TOKEN_MASK } from '../SecretField';
import { readFirstBase, writeFirstBase } from './firstBase';
import { keepRemovedEdits } from './removedEdits';

function toRecord(form: SettingsForm) {
  const record = buildSettingsPayload(form, null);
  const groups = record.groups.map((group, index) => ({ ...group, ...form.groups[index]?.others }));
  return { ...record, groups };
}

type StoredEdits = { records: unknown[]; replaced?: readonly string[] };

/** Persists unsaved settings in the format of the settings record, whose reader copes with damaged data. */
export const settingsEditsFormat: EditsFormat<SettingsForm> = {
  write: ({ value, bases, replaced }) => ({
    // Called when the draft is stored: on each key press it would take too long.
    toJSON: () =>
      JSON.stringify({ records: [value, ...bases].map(toRecord), replaced }, writeFirstBase),
  }),

  read(stored) {
    const { records, replaced }: StoredEdits = JSON.parse(String(stored), readFirstBase);
    const [value, first, ...others] = records
      .map(readSettingsRecord)
      .flatMap((record) => (record ? formFromServer(record) : []));
    return value && first && { value, bases: [first, ...others], replaced };
  },
};

/** Tells which unsaved edits of communities have given way to what was saved meanwhile, as on another device. */
export function tellOfLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>) {
  // The record is the same, so the user himself has changed the form.
  if (now.bases[0] === before.bases[0]) return;
  const removed = findLostEdits(now, before);
  if (removed.length > 0) {
    keepRemovedEdits(removed).catch((error: Error) => {
      logFailure('Edits of a removed community not kept:', error);
    });
    showAlert(
      `${nameAll(removed)} больше нет в Razude`,
      'Сообщество удалили, поэтому ваши правки в нём не сохранены. Если оно ещё нужно, добавьте его снова: правки вернутся.',
    );
  }
  const kept = findKeptGroups(now, before);
  if (kept.length > 0) {
    showAlert(
      `Не удалено: ${nameAll(kept)}`,
      'Пока вы удаляли сообщество, его настройки изменились, поэтому оно осталось. Если оно не нужно, удалите его снова.',
    );
  }
  const withOtherKey = findReplacedKeys(now, before);
  if (withOtherKey.length > 0) {
    showAlert(
      `У ${nameAll(withOtherKey)} уже другой ключ`,
      'Пока вы вводили ключ, в другом месте сохранили новый. Действует он, а ваш не сохранён. Если нужен ваш, введите его ещё раз.',
    );
  }
}

const nameAll = (groups: readonly GroupDraft[]) =>
  groups.map((group) => quoteName(communityName(group))).join(', ');

function findLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>): GroupDraft[] {
  const [record] = before.bases;
  return before.value.groups.filter((group) => {
    const stored = findCommunity(record.groups, group.group_id);
    return (
      stored && !isDeepEqual(stored, group) && !findCommunity(now.value.groups, group.group_id)
    );
  });
}

/** Communities that the user has removed, and that are back because another device has changed them since. */
const findKeptGroups = (now: Edits<SettingsForm>, before: Edits<SettingsForm>): GroupDraft[] =>
  now.value.groups.filter(
    ({ group_id }) =>
      findCommunity(before.bases[0].groups, group_id) &&
      !findCommunity(before.value.groups, group_id),
  );

/** Communities for which the user has typed a key, and whose stored key is another new one. */
function findReplacedKeys(now: Edits<SettingsForm>, before: Edits<SettingsForm>): GroupDraft[] {
  const readKey = ({ groups }: SettingsForm, { group_id }: GroupDraft) =>
    findCommunity(groups, group_id)?.community_token.trim();
  return before.value.groups.filter((group) => {
    const [typed, old, shown] = [before.value, before.bases[0], now.value].map((form) =>
      readKey(form, group),
    );
    const isOther = shown && shown !== typed && shown !== old && shown !== TOKEN_MASK;
    return typed && old !== undefined && typed !== old && isOther;
  });
}
