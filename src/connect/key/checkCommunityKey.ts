import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { normalizeGroupId } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { findVkKey } from '@/core/vkSetup/vkKeys';
import { readVkTokenVerify, type VkTokenVerifyReply } from '@/records/vk/vkConnect';
import type { CommunityKeyRow } from './CommunityKeyRow';
import { PERSONAL_IN_COMMUNITY } from './communityKeyTexts';
import { maskKey } from './maskKey';

type Community = Pick<CommunityKeyRow, 'id' | 'name'>;

export type CheckedKey = {
  /** As the user gave it. */
  key: string;
  /** In the form to store. */
  token: string;
  /** Asked before the key is saved. */
  question: { title: string; text: string };
};

/** The key in what was typed or pasted; empty when there is nothing to check. */
export function keyIn(text: string): string {
  const match = findVkKey(text);
  if (match?.partial) {
    throw new Error(
      'Ключ скопирован не полностью. Скопируйте сам ключ из раздела «Работа с API» в настройках сообщества ВК.',
    );
  }
  return match?.key ?? text.trim();
}

/** Has the service ask VK what the key opens, and refuses it unless that is this community. */
export async function checkCommunityKey(community: Community, key: string): Promise<CheckedKey> {
  const { data } = await api.post('/verify/vk-token', { token: key });
  const reply = validateReply(data, readVkTokenVerify);
  const refusal = refusalOf(community, reply);
  // VK's own words can repeat the key.
  if (refusal) throw new Error(refusal.replaceAll(key, maskKey(key)));
  return { key, token: reply.token || key, question: questionFor(community, reply) };
}

const isNumber = (id: string) => /^\d+$/.test(id);

function refusalOf({ id, name }: Community, reply: VkTokenVerifyReply): string | undefined {
  if (!reply.ok) return reply.error || 'ВКонтакте не принял ключ';
  if (!reply.is_community) return PERSONAL_IN_COMMUNITY;
  if (isNumber(id) && normalizeGroupId(reply.group_id) !== id) {
    return `Это ключ сообщества ${quoteName(reply.group_name)}, а нужен для ${quoteName(name)}. Откройте настройки нужного сообщества ВК и скопируйте его ключ.`;
  }
  if (reply.missing_required.includes('messages')) {
    return 'У ключа нет права на сообщения, без него Бот и ответы не заработают. Создайте ключ в разделе «Работа с API» с доступом к сообщениям сообщества.';
  }
  return undefined;
}

/** VK names communities by number: whether one stored under its short name is meant, the user has to say. */
function questionFor({ id, name }: Community, reply: VkTokenVerifyReply) {
  return isNumber(id)
    ? { title: `Ключ сообщества ${quoteName(name)} работает`, text: 'Сохранить?' }
    : {
        title: `Ключ сообщества ${quoteName(reply.group_name)} работает`,
        text: `Сохранить для ${quoteName(name)}?`,
      };
}
