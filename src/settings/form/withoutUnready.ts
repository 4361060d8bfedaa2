import { findCommunity } from '@/core/community/findCommunity';
import type { SettingsForm } from '@/core/settings/settingsForm';
import { MAX_BUTTONS } from '../tools/customButtons';

/**
 * The form as a switch saves it. A key that is being typed waits for "Сохранить", and the provider with it:
 * half a key would replace the stored one, which nobody can read again. One own button too many, made on two
 * phones at once, would have every save refused.
 */
export function withoutUnready(form: SettingsForm, sent: SettingsForm): SettingsForm {
  const { aiProvider, aiModel, aiApiKeyGroq, aiApiKeyProxyapi, aiApiKeyOpenrouter } = sent;
  const groups = form.groups.map((group) => {
    const before = findCommunity(sent.groups, group.group_id);
    return before ? { ...group, community_token: before.community_token } : group;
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
