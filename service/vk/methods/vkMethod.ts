import type { Account } from '../../world';
import type { Vk } from '../getVk';
import type { KeptComment, KeptPost } from '../vkRecords';

export type VkCall = {
  account: Account;
  vk: Vk;
  params: Record<string, unknown>;
  /** The community whose key is used; none with the user's own key. */
  group?: number;
};

/** One VK method: what it returns becomes `response`. */
type VkMethod = {
  /** Whose key VK accepts for it. */
  key: 'admin' | 'community' | 'any';
  run: (call: VkCall) => unknown;
};

export type VkMethods = Record<string, VkMethod>;

export class VkRefusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
  }
}

export function number(params: VkCall['params'], name: string, otherwise?: number) {
  const value = params[name] ?? otherwise;
  const parsed = value === undefined || value === '' ? Number.NaN : Number(value);
  if (!Number.isInteger(parsed)) {
    throw new VkRefusal(
      100,
      `One of the parameters specified was missing or invalid: ${name} is ${value === undefined ? 'undefined' : 'not integer'}`,
    );
  }
  return parsed;
}

/** Throws unless the user runs the page: only then may he change its posts and read its figures. */
export function checkRights({ vk }: VkCall, owner: number) {
  const isForeign =
    owner > 0
      ? owner !== vk.people[0]?.id
      : vk.communities.some(({ id, is_admin }) => id === -owner && is_admin === 0);
  if (isForeign) throw new VkRefusal(15, 'Access denied');
}

export const list = (value: unknown) =>
  String(value ?? '')
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);

/** The communities and people who wrote the given posts or comments, and what the posts pass on. */
export function authors(vk: Vk, written: (KeptPost | KeptComment)[]) {
  const ids = new Set(
    written.flatMap((each) =>
      'post_type' in each
        ? [each.from_id, each.signer_id, ...(each.copy_history ?? []).map(({ from_id }) => from_id)]
        : [each.from_id],
    ),
  );
  return {
    profiles: vk.people.filter(({ id }) => ids.has(id)),
    groups: vk.communities.filter(({ id }) => ids.has(-id)),
  };
}
