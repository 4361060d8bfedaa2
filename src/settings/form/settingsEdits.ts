import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { isDeepEqual } from '@/core/isDeepEqual';
import {
  buildSettingsPayload,
  formFromServer,
  type GroupDraft,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { createSecureEditsStorage } from '@/drafts/createSecureEditsStorage';
import { showAlert } from '@/platform/dialogs/alert';
import { communityName } from '@/records/settings/communityName';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import type { Edits } from '@/ui/form/createRecordForm';
import { MAX_BUTTONS } from '../tools/customButtons';

/**
 * Persists unsaved settings in the format of the settings record, whose reader copes with damaged
 * data and with that of an older app version.
 */
export const createSettingsEditsStorage = () =>
  createSecureEditsStorage<SettingsForm>('settings', {
    toText: ({ value, bases }) =>
      JSON.stringify([value, ...bases].map((form) => buildSettingsPayload(form, null))),

    fromText(text) {
      const [value, first, ...others] = (JSON.parse(text) as unknown[])
        .map(readSettingsRecord)
        .flatMap((record) => (record ? formFromServer(record) : []));
      return value && first && { value, bases: [first, ...others] };
    },
  });

/** Warns if a community in which the user has unsaved edits was removed on another device. */
export function tellOfLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>) {
  const names = findLostEdits(now, before).map((group) => quoteName(communityName(group)));
  if (names.length === 0) return;
  showAlert(
    `${names.join(', ')} больше нет в Razude`,
    'Сообщество удалили, поэтому ваши правки в нём не сохранены. Если оно ещё нужно, добавьте его снова.',
  );
}

function findLostEdits(now: Edits<SettingsForm>, before: Edits<SettingsForm>): GroupDraft[] {
  const [record] = before.bases;
  // The record is the same, so the community was removed by the user.
  if (now.bases[0] === record) return [];
  return before.value.groups.filter((group) => {
    const stored = findCommunity(record.groups, group.group_id);
    return (
      stored && !isDeepEqual(stored, group) && !findCommunity(now.value.groups, group.group_id)
    );
  });
}

/**
 * What a switch that saves at once sends of the form. Keys being typed wait for "Сохранить", and the AI
 * provider with them: half a key would replace the stored one, which nobody can read again. So do custom
 * AI buttons above the limit, for which the service would refuse the whole save. Bots wait too, because a
 * half-built one would begin to answer people.
 */
export function withoutUnfinished(form: SettingsForm, sent: SettingsForm): SettingsForm {
  const { aiProvider, aiModel, aiApiKeyGroq, aiApiKeyProxyapi, aiApiKeyOpenrouter } = sent;
  const groups = form.groups.map((group) => {
    const before = findCommunity(sent.groups, group.group_id);
    if (!before) return { ...group, bot_enabled: false, bot: null };
    const { community_token, bot_enabled, bot, botSchemaError } = before;
    return { ...group, community_token, bot_enabled, bot, botSchemaError };
  });
  return {
    ...form,
    ...{ aiProvider, aiModel, aiApiKeyGroq, aiApiKeyProxyapi, aiApiKeyOpenrouter },
    ordApiToken: sent.ordApiToken,
    aiCustomButtons:
      form.aiCustomButtons.length > MAX_BUTTONS ? sent.aiCustomButtons : form.aiCustomButtons,
    groups,
  };
}
