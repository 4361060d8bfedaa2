/*
 * Translates a request made of a tab and a payload into a settings page plus the details that page
 * should open with. It only looks the page up and leaves the opening to its caller.
 */
import type { SettingsTabKey, SettingsTabPayload } from '@/navigation/buses';
import type { SettingsPage, SettingsRequest, SettingsRoute } from './SettingsPage';
import { pageOf } from './settingsPages';

type Asked = { tab: SettingsTabKey; payload?: SettingsTabPayload };

/** The page that another part of the app asks for; none when it asks for a tab. */
export function requestedPage({
  tab,
  payload,
}: Asked): { page: SettingsPage; request: SettingsRequest } | undefined {
  // A route without a page gives undefined, just like a request for a plain tab, so callers have
  // one case to handle.
  const open = (route: SettingsRoute, request: SettingsRequest = {}) => {
    const page = pageOf(route);
    return page && { page, request };
  };
  if (tab === 'shortcuts') return open('tools', { part: 'shortcuts' });
  if (tab === 'telegram') return open('telegram');
  if (tab !== 'settings') return undefined;
  if (payload?.focus === 'vk_token') return open('vk_key');
  if (payload?.focus === 'community_token')
    return open('communities', { groupId: payload.group_id });
  return undefined;
}
