import type { PushRoute } from './PushRoute';

type PushData = Record<string, unknown>;

// The data that the pushes are about, by the first part of its keys in the cache.
const POSTS = ['garage', 'vk-suggested', 'stories'];
const MESSAGES = ['vk-msg-history', 'vk-msg-convos', 'vk-msg-unread-badge'];
const ORDERS = ['parserOrders', 'orderMessages', 'adminParserOrders', 'adminOrderMessages'];

const garage: PushRoute = { tab: 'garage', about: POSTS };
const ownPost: PushRoute = { ...garage, isOwnPost: true };
const invitation: PushRoute = { tab: 'garage', about: ['team'] };
const settings: PushRoute = { tab: 'settings', settingsTab: 'settings', about: ['settings'] };
const ordReports: PushRoute = { tab: 'settings', overlay: 'ord_reports', about: ['ordReports'] };
const parserStore: PushRoute = {
  tab: 'settings',
  settingsTab: 'parsers',
  overlay: 'parser_store',
  about: [...ORDERS, 'parsers'],
};

const routes = new Map<unknown, (data: PushData) => PushRoute>([
  ['shared_post_published', sharedGarage],
  ['shared_post_error', sharedGarage],
  ['shared_story_published', sharedGarage],
  ['shared_story_error', sharedGarage],
  ['team_invitation', () => invitation],
  ['bot_lead', () => ownPost],
  ['new_suggested', () => ownPost],
  ['post_published', () => ownPost],
  ['story_published', () => ownPost],
  ['post_error', () => ownPost],
  ['story_error', () => ownPost],
  ['new_message', messages],
  ['community_message', messages],
  ['bot_settings', () => settings],
  ['vk_token_invalid', () => settings],
  ['ord_reports', () => ordReports],
  ['ord_error', () => ordReports],
  ['parser_order', () => parserStore],
  ['parser_message', () => parserStore],
  ['comment_guard', commentGuard],
  ['birthday_error', birthday],
]);

/** The screen that a tap on a push opens; undefined when it only opens the app. */
export function routeForPush(pushed: unknown): PushRoute | undefined {
  const data = (pushed ?? {}) as PushData;
  const route = routes.get(data.type)?.(data);
  if (data.screen === 'garage' && route?.tab !== 'garage') return { ...garage };
  return route && { ...route };
}

function sharedGarage(data: PushData): PushRoute {
  const workspaceId = readId(data.workspace_id);
  const communityId = readId(data.community_id);
  const itemId = readId(data.item_id);
  if (!workspaceId || !communityId) return garage;
  const target = { workspaceId, communityId, ...(itemId && { itemId }) };
  // The garage loads its posts itself, once it has checked that the user still has access.
  return { tab: 'garage', about: [], sharedGarage: target };
}

const readId = (value: unknown) =>
  typeof value === 'string' && /^[\w-]+$/.test(value) ? value : undefined;

function messages(data: PushData): PushRoute {
  const group_id = String(data.group_id ?? '');
  if (!/^\d+$/.test(group_id) || Number(group_id) <= 0)
    return { overlay: 'messages', about: MESSAGES };
  const peer = typeof data.peer_id === 'string' ? Number(data.peer_id) : data.peer_id;
  const hasPeer = Number.isSafeInteger(peer) && Number(peer) > 0;
  return {
    overlay: 'messages',
    about: MESSAGES,
    payload: { group_id, ...(hasPeer && { peer_id: String(peer) }) },
  };
}

function commentGuard(data: PushData): PushRoute {
  const group_id = readGroupId(data);
  const tab = typeof data.tab === 'string' && data.tab ? data.tab : undefined;
  return {
    tab: 'settings',
    overlay: 'comment_guard',
    about: ['commentGuard'],
    ...(group_id && { payload: { group_id, ...(tab && { tab }) } }),
  };
}

function birthday(data: PushData): PushRoute {
  const group_id = readGroupId(data);
  return {
    tab: 'settings',
    overlay: 'birthday',
    about: ['birthday'],
    ...(group_id && { payload: { group_id } }),
  };
}

const readGroupId = ({ group_id }: PushData) =>
  typeof group_id === 'string' || typeof group_id === 'number' ? String(group_id) : '';
