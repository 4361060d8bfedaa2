import { type QueryClient, skipToken, useQuery, useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { VkApiError } from '@/core/api/VkApiError';
import type { VkProxyClient } from '@/core/api/vkProxy';
import { DoneOtherwiseError } from '@/core/api/writeOutcome';
import { wholeNumber } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import type { BanTerm } from '@/records/settings/guard';
import { type Question, showConfirm } from '@/ui/showConfirm';
import { getCommunityOwnerId } from '@/vk/community';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import { isForTerm, termLabel, untilLabel } from './banTerms';
import { GROUP_KEY, guardBase } from './guardPaths';

export const NO_VK_KEY_TEXT = 'Нет ключа доступа ВКонтакте — добавьте его в Настройках';

export const OWN_GROUP_ERROR = 'Нельзя заблокировать своё сообщество';

const NOT_FOUND = 104;

const BannedReplySchema = lazyObject(() => ({
  items: z.array(
    z.object({ ban_info: z.object({ end_date: wholeNumber().default(0) }).optional() }),
  ),
}));

/** A ban that is in force; `end_date` is in Unix seconds, and 0 for one for ever. */
export type Ban = {
  end_date: number;
  /** It is the community itself, which can't be banned from its own pages. */
  isOwnGroup?: true;
};

/** A community, and the person or (with a negative id) community that is banned there or not. */
export type BanTarget = { client: QueryClient; vk: VkProxyClient; gid: string; ownerId: number };

/** Asks VK for the ban of this one person: the loaded pages of the blacklist may not reach to it. */
export async function findBan({ client, vk, gid, ownerId }: BanTarget): Promise<Ban | null> {
  const group_id = -Number(await getCommunityOwnerId(client, vk, gid));
  if (ownerId === -group_id) return { end_date: 0, isOwnGroup: true };
  try {
    const reply = await vk.call('groups.getBanned', { group_id, owner_id: ownerId });
    const [found] = BannedReplySchema.parse(reply).items;
    return found ? { end_date: found.ban_info?.end_date ?? 0 } : null;
  } catch (error) {
    if (error instanceof VkApiError && error.code === NOT_FOUND) return null;
    throw error;
  }
}

/** Fetched again each time that a ban is offered. */
export function useCurrentBan(gid: string, ownerId: number | undefined) {
  const vk = useAdminVkApi();
  return useQuery({
    queryKey: [...GROUP_KEY(gid), 'ban', ownerId],
    queryFn: vk && ownerId ? ({ client }) => findBan({ client, vk, gid, ownerId }) : skipToken,
    staleTime: 0,
    gcTime: 0,
    meta: { silent: true },
  });
}

type NewBan = {
  ownerId: number;
  term: BanTerm;
  /** The id of the journal's event from which the user bans. */
  eventId?: string;
};

const bans = createOnceRunner('bans');
const unbans = createOnceRunner('unbans');

const getId = (gid: string, ownerId: number) => `${gid}_${ownerId}`;

export const useIsBanning = (gid: string, ownerId: number) =>
  bans.useStatus(getId(gid, ownerId)) !== undefined;

export const useIsUnbanning = (gid: string, ownerId: number) =>
  unbans.useStatus(getId(gid, ownerId)) !== undefined;

type BanQuestion = (until: string) => Omit<Question, 'isDestructive'>;

/** Right before a ban is replaced or lifted: asks if a colleague has made another one meanwhile, and resolves with it. */
const confirmOtherBan = (
  target: BanTarget,
  isExpected: (found: Ban) => boolean,
  question: BanQuestion,
) =>
  confirmUnchanged(
    () => findBan(target),
    (now) => !now || isExpected(now),
    (now) => showConfirm({ ...question(untilLabel(now?.end_date ?? 0)), isDestructive: true }),
  );

/** Before a ban of somebody who wasn't banned. */
export const confirmNewBan = (target: BanTarget, term: BanTerm) =>
  confirmOtherBan(
    target,
    ({ end_date }) => isForTerm(end_date, term),
    (until) => ({
      title: `Уже в чёрном списке ${until}`,
      message: `Вы выбрали блокировку ${termLabel(term)}. Она заменит ту, что есть.`,
      yes: 'Заменить',
    }),
  );

export const confirmUnban = (target: BanTarget, isSeen: (found: Ban) => boolean) =>
  confirmOtherBan(target, isSeen, (until) => ({
    title: 'Блокировку уже изменили',
    message: `Теперь она действует ${until}. Снять её?`,
    yes: 'Снять',
  }));

/**
 * Bans somebody who isn't banned yet: see `BanOffer`. Resolves with the term as part of a sentence: "на неделю", or
 * "до 5 янв" when a request without a reply has made the ban.
 */
export async function ban(target: BanTarget, { term, eventId }: Omit<NewBan, 'ownerId'>) {
  const { client, gid, ownerId } = target;
  let replaced: Ban | null = null;
  try {
    return await bans.change(getId(gid, ownerId), {
      async prepare() {
        replaced = await confirmNewBan(target, term);
      },
      send: async () => {
        const body = { owner_id: ownerId, term, event_id: eventId };
        await api.post(`${guardBase(gid)}/ban`, body);
        return termLabel(term);
      },
      findDone: async () => {
        const found = await findBan(target);
        if (!found) return undefined;
        const until = untilLabel(found.end_date);
        if (isForTerm(found.end_date, term)) return until;
        if (found.end_date === replaced?.end_date) return undefined;
        throw new DoneOtherwiseError(`Уже в чёрном списке ${until}`);
      },
    });
  } finally {
    void client.invalidateQueries({ queryKey: GROUP_KEY(gid) });
  }
}

/** Returns `ban` for one community. */
export function useBan(gid: string) {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  return async ({ ownerId, ...terms }: NewBan): Promise<string> => {
    if (!vk) throw new Error(NO_VK_KEY_TEXT);
    return ban({ client, vk, gid, ownerId }, terms);
  };
}

/** Returns a function that lifts a ban which ends then, unless a colleague has made another one. */
export function useUnban(gid: string) {
  const client = useQueryClient();
  const vk = useAdminVkApi();
  return async (ownerId: number, end_date: number | null): Promise<void> => {
    if (!vk) throw new Error(NO_VK_KEY_TEXT);
    const target = { client, vk, gid, ownerId };
    try {
      await unbans.change(getId(gid, ownerId), {
        prepare: () => confirmUnban(target, (found) => found.end_date === (end_date ?? 0)),
        send: () => api.delete(`${guardBase(gid)}/banned/${ownerId}`),
        findDone: async () => ((await findBan(target)) === null ? true : undefined),
      });
    } finally {
      void client.invalidateQueries({ queryKey: GROUP_KEY(gid) });
    }
  };
}
