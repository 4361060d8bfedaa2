import { communityNumbers } from '@/core/community/communityIds';
import type { GroupEntry } from '@/records/settings/settings';
import { nameGroup } from './getPostGroupId';

const groups = [{ group_id: '7' }, { group_id: '8' }] as GroupEntry[];

test.each([
  ['of none goes to the active one', null, { target_group: '8' }],
  ['keeps its own', '7', {}],
  ['of one that has its number since is given that', 'gorod', { target_group: '7' }],
  ['of a disconnected one is left alone', 'drugoe', {}],
])('a post %s', (_case, target_group, change) => {
  communityNumbers.set('gorod', '7');
  const post = { target_group, vk_post_id: null };
  expect(nameGroup(post, { groups, activeGroupId: '8' })).toEqual(change);
});
