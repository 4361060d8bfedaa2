/*
 * Answers a request for a community's bans, in pages or for one owner, and describes each banned
 * person or group with the terms of the ban.
 */
import { findOwner, listBans } from '../bans';
import { checkRights, number, type VkMethods, VkRefusal } from './vkMethod';

export const banMethods: VkMethods = {
  'groups.getBanned': {
    key: 'admin',
    run: (call) => {
      const { account, params } = call;
      const group = number(params, 'group_id');
      checkRights(call, -group);
      const asked = params.owner_id === undefined ? undefined : number(params, 'owner_id');
      const bans = listBans(account, group).filter(
        ({ owner_id }) => asked === undefined || owner_id === asked,
      );
      // Asking for one owner who is not banned is an error, while an empty list without that
      // question is a normal answer with count 0.
      if (asked !== undefined && bans.length === 0) throw new VkRefusal(104, 'Not found');
      const offset = number(params, 'offset', 0);
      const items = bans.slice(offset, offset + number(params, 'count', 20)).map((each) => {
        const { profile, group } = findOwner(account, each.owner_id);
        const { date, end_date, reason, comment } = each;
        const ban_info = { date, end_date, reason, comment, comment_visible: false };
        return profile
          ? { type: 'profile', profile, ban_info }
          : { type: 'group', group, ban_info };
      });
      // The count is taken before paging, so a caller can tell how many items remain.
      return { count: bans.length, items };
    },
  },
};
