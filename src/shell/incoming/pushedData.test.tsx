import { QueryClientProvider } from '@tanstack/react-query';
import { render, waitFor } from '@testing-library/react-native';
import { useOrdReports } from '@/ads/ordReports';
import { useBirthdayConfig } from '@/birthday/birthdayConfig';
import { getSessionCache } from '@/core/cache/sessionCache';
import { useSettings } from '@/core/settings/settings';
import { useGarageList } from '@/garage/data/useGarageList';
import { useVkSuggested } from '@/garage/data/vkQueue/vkQueue';
import { useGuardEvents } from '@/guard/journal/events';
import { useConversations } from '@/messages/data/conversations';
import { useMessageHistory } from '@/messages/data/history';
import { openInbox } from '@/messages/data/inbox';
import { startNativePushClicks } from '@/navigation/pushTaps';
import { TabNavigationProvider } from '@/navigation/TabNavigationContext';
import { useParsersList } from '@/parsers/data/parsers';
import { useMyOrders } from '@/parsers/store/myOrders';
import { useOrderMessages } from '@/parsers/store/orderMessages';
import { useTeamInvitations } from '@/team/data/teamQueries';
import { useTeamApi } from '@/team/data/useTeamApi';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { PushHandler } from './PushHandler';

jest.mock('@/core/push/registration', () => ({
  requestNotificationPermissions: async () => false,
  registerPushToken: async () => false,
}));

const service = testService();
const group = String(TOWN);
const inbox = openInbox(group);

function OpenScreens() {
  useGarageList();
  useVkSuggested(true);
  useTeamInvitations(useTeamApi(), 'team');
  useMessageHistory(inbox, FIRST_PERSON + 2);
  useConversations(inbox, 'all');
  useSettings();
  useOrdReports();
  useMyOrders();
  useParsersList();
  useOrderMessages({ orderId: 'o1' }, true);
  useGuardEvents(group);
  useBirthdayConfig(group);
  return null;
}

test('a tap on a push loads anew what it is about, on screens that are open already', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  await account.fault({ path: '/store/orders/o1/messages', status: 200, body: [], times: 99 });
  const { queryClient } = getSessionCache();
  const stop = startNativePushClicks();
  await render(
    <QueryClientProvider client={queryClient}>
      <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
        <OpenScreens />
        <PushHandler getActiveTab={() => 'home'} />
      </TabNavigationProvider>
    </QueryClientProvider>,
  );
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
  const pushes: [type: string, ...loaded: string[]][] = [
    ['team_invitation', '/team/invitations'],
    ['bot_lead', '/garage'],
    ['new_suggested', '/garage', '/vk/suggested'],
    ['post_published', '/garage'],
    ['story_published', '/garage'],
    ['post_error', '/garage'],
    ['story_error', '/garage'],
    ['new_message', 'messages.getHistory', 'messages.getConversations'],
    ['community_message', 'messages.getHistory', 'messages.getConversations'],
    ['bot_settings', '/settings'],
    ['vk_token_invalid', '/settings'],
    ['ord_reports', '/ord/reports'],
    ['ord_error', '/ord/reports'],
    ['parser_order', '/store/orders', '/parsers'],
    ['parser_message', '/store/orders/o1/messages'],
    ['comment_guard', `/vk/comment-guard/${TOWN}/events`],
    ['birthday_error', `/vk/birthday/${TOWN}/config`],
  ];
  const asked = async () => {
    const all = await account.log();
    return all.map(({ path, body }) => (body as { method?: string } | null)?.method ?? path);
  };
  for (const [type, ...loaded] of pushes) {
    await waitFor(() => expect(queryClient.isFetching()).toBe(0));
    const before = (await asked()).length;
    const content = { data: { type, group_id: group } };
    const tap = { notification: { date: 1, request: { identifier: type, content } } };
    for (const listener of testDevice.noticeTaps) listener(tap);
    await waitFor(async () =>
      expect((await asked()).slice(before)).toEqual(expect.arrayContaining(loaded)),
    );
  }
  stop();
});
