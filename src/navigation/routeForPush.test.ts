import { routeForPush } from './routeForPush';

const posts = ['garage', 'vk-suggested', 'stories'];
const messages = ['vk-msg-history', 'vk-msg-convos', 'vk-msg-unread-badge'];
const shared = { type: 'shared_post_error', workspace_id: 'w-1', community_id: 'c_2' };

test.each([
  [
    { ...shared, item_id: 'i3' },
    {
      tab: 'garage',
      about: [],
      sharedGarage: { workspaceId: 'w-1', communityId: 'c_2', itemId: 'i3' },
    },
  ],
  [
    { ...shared, item_id: 'i/3' },
    { tab: 'garage', about: [], sharedGarage: { workspaceId: 'w-1', communityId: 'c_2' } },
  ],
  [
    { ...shared, workspace_id: '../w' },
    { tab: 'garage', about: posts },
  ],
  [
    { type: 'post_error', screen: 'garage' },
    { tab: 'garage', about: posts, isOwnPost: true },
  ],
  [{ screen: 'garage' }, { tab: 'garage', about: posts }],
  [
    { type: 'new_message', group_id: '123', peer_id: 45 },
    { overlay: 'messages', about: messages, payload: { group_id: '123', peer_id: '45' } },
  ],
  [
    { type: 'new_message', group_id: 123, peer_id: 4.5 },
    { overlay: 'messages', about: messages, payload: { group_id: '123' } },
  ],
  [
    { type: 'new_message', group_id: 'club1', peer_id: 45 },
    { overlay: 'messages', about: messages },
  ],
  [
    { type: 'comment_guard', group_id: 77, tab: 'journal' },
    {
      tab: 'settings',
      overlay: 'comment_guard',
      about: ['commentGuard'],
      payload: { group_id: '77', tab: 'journal' },
    },
  ],
  [
    { type: 'comment_guard', tab: 'journal' },
    { tab: 'settings', overlay: 'comment_guard', about: ['commentGuard'] },
  ],
  [{ type: 'constructor' }, undefined],
  [null, undefined],
])('%j', (data, route) => {
  expect(routeForPush(data)).toEqual(route);
});
