import type { PushRoute } from './PushRoute';

type PushData = Record<string, unknown>;

const garage: PushRoute = { tab: 'garage' };
const waitingPost: PushRoute = { tab: 'garage', isOfAnyGroup: true };
const settings: PushRoute = { tab: 'settings', settingsTab: 'settings' };
const ordReports: PushRoute = { tab: 'settings', overlay: 'ord_reports' };
const parserStore: PushRoute = {
  tab: 'settings',
  settingsTab: 'parsers',
  overlay: 'parser_store',
};

const routes = new Map<unknown, (data: PushData) => PushRoute>([
  ['shared_post_published', sharedGarage],
  ['shared_post_error', sharedGarage],
  ['shared_story_published', sharedGarage],
  ['shared_story_error', sharedGarage],
  ['team_invitation', () => garage],
  ['bot_lead', () => waitingPost],
  ['new_suggested', () => waitingPost],
  ['post_published', () => garage],
  ['story_published', () => garage],
  ['post_error', () => waitingPost],
  ['story_error', () => waitingPost],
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
  const route = routes.get(data.type);
  if (route !== sharedGarage && data.screen === 'garage') return { ...garage };
  return route && { ...route(data) };
}

function sharedGarage(data: PushData): PushRoute {
  const workspaceId = readId(data.workspace_id);
  const communityId = readId(data.community_id);
  const itemId = readId(data.item_id);
  if (!workspaceId || !communityId) return garage;
  return { ...garage, sharedGarage: { workspaceId, communityId, ...(itemId && { itemId }) } };
}

const readId = (value: unknown) =>
  typeof value === 'string' && /^[\w-]+$/.test(value) ? value : undefined;

function messages(data: PushData): PushRoute {
  const group_id = String(data.group_id ?? '');
  if (!/^\d+$/.test(group_id) || Number(group_id) <= 0) return { overlay: 'messages' };
  const peer = typeof data.peer_id === 'string' ? Number(data.peer_id) : data.peer_id;
  const hasPeer = Number.isSafeInteger(peer) && Number(peer) > 0;
  return {
    overlay: 'messages',
    payload: { group_id, ...(hasPeer && { peer_id: String(peer) }) },
  };
}

function commentGuard(data: PushData): PushRoute {
  const group_id = readGroupId(data);
  const tab = typeof data.tab === 'string' && data.tab ? data.tab : undefined;
  return {
    tab: 'settings',
    overlay: 'comment_guard',
    ...(group_id && { payload: { group_id, ...(tab && { tab }) } }),
  };
}

function birthday(data: PushData): PushRoute {
  const group_id = readGroupId(data);
  return { tab: 'settings', overlay: 'birthday', ...(group_id && { payload: { group_id } }) };
}

const readGroupId = ({ group_id }: PushData) =>
  typeof group_id === 'string' || typeof group_id === 'number' ? String(group_id) : '';
