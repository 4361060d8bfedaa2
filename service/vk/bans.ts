import type { BanTerm } from '@/records/settings/guard';
import { type Account, perAccount } from '../world';
import { getVk } from './getVk';
import { unixTime } from './vkRecords';

/** One entry of a community's blacklist; an `end_date` of 0 means for ever. */
export type Ban = {
  group_id: number;
  owner_id: number;
  date: number;
  end_date: number;
  reason: number;
  comment: string;
};

const allBans = perAccount(({ data }) => [...((data.bans ?? []) as Ban[])]);

/** Who is banned in a community now, the newest first. */
export const listBans = (account: Account, group: number) =>
  allBans(account)
    .filter(({ group_id, end_date }) => group_id === group && !(end_date && end_date < unixTime()))
    .sort((a, b) => b.date - a.date);

export const findBan = (account: Account, group: number, owner: number) =>
  listBans(account, group).find(({ owner_id }) => owner_id === owner);

const DAY = 24 * 3600;

const SECONDS: Record<BanTerm, number> = {
  hour: 3600,
  day: DAY,
  days3: 3 * DAY,
  week: 7 * DAY,
  month: 30 * DAY,
  year: 365 * DAY,
  forever: 0,
};

/** A new ban takes the place of the one before. */
export function ban(account: Account, group_id: number, owner_id: number, term: BanTerm) {
  liftBan(account, group_id, owner_id);
  const date = unixTime();
  const end_date = SECONDS[term] && date + SECONDS[term];
  allBans(account).push({ group_id, owner_id, date, end_date, reason: 0, comment: '' });
}

export function liftBan(account: Account, group: number, owner: number) {
  const found = findBan(account, group, owner);
  if (found) allBans(account).splice(allBans(account).indexOf(found), 1);
  return found !== undefined;
}

/** The person or community with that number, as VK lists them. */
export function findOwner(account: Account, owner: number) {
  const { people, communities } = getVk(account);
  const profile = people.find(({ id }) => id === owner);
  const group = communities.find(({ id }) => id === -owner);
  return {
    profile,
    group,
    name: profile ? `${profile.first_name} ${profile.last_name}` : (group?.name ?? ''),
    photo: (profile ?? group)?.photo_50 ?? null,
  };
}
