import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { normalizeGroupId } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { findVkKey } from '@/core/vkSetup/vkKeys';
import { readVkTokenVerify, type VkTokenVerifyReply } from '@/records/vk/vkConnect';
import { PERSONAL_IN_COMMUNITY } from './communityKeyTexts';
import { maskKey } from './maskKey';
import type { CommunityKeyRow } from './useCommunityKeyRows';

type Community = Pick<CommunityKeyRow, 'id' | 'name'>;

export type CheckedKey = {
  /** As the user entered it. */
  key: string;
  /** As it is to be stored. */
  token: string;
  /** Asked before the key is saved. */
  question: { title: string; text: string };
};

/** Extracts the key from typed or pasted text; empty if there is nothing to check. */
export function extractKey(text: string): string {
  const match = findVkKey(text);
  if (match?.partial) {
    throw new Error(
      'Ключ скопирован не полностью. Скопируйте сам ключ из раздела «Работа с API» в настройках сообщества ВК.',
    );
  }
  return match?.key ?? text.trim();
}

/**
 * Has the service verify the key with VK. Throws unless the key belongs to this community and may read
 * its messages.
 */
export async function checkCommunityKey(community: Community, key: string): Promise<CheckedKey> {
  const { data } = await api.post('/verify/vk-token', { token: key }, { _isRead: true });
  const reply = validateReply(data, readVkTokenVerify);
  const problem = findProblem(community, { ...reply, error: hideKey(reply.error, key) });
  if (problem) throw new Error(problem);
  return { key, token: reply.token || key, question: buildQuestion(community, reply) };
}

/** VK's own error text may contain the key. A short text is none, and could be any word of the message. */
const hideKey = (text: string, key: string) =>
  key.length < 20 ? text : text.replaceAll(key, maskKey(key));

const isNumber = (id: string) => /^\d+$/.test(id);

function findProblem({ id, name }: Community, reply: VkTokenVerifyReply): string | undefined {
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

/**
 * VK answers with the community's number. If the settings hold a short name instead, the two can't be
 * compared, and the question names both communities.
 */
function buildQuestion({ id, name }: Community, reply: VkTokenVerifyReply) {
  return isNumber(id)
    ? { title: `Ключ сообщества ${quoteName(name)} работает`, text: 'Сохранить?' }
    : {
        title: `Ключ сообщества ${quoteName(reply.group_name)} работает`,
        text: `Сохранить для ${quoteName(name)}?`,
      };
}
