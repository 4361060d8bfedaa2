import { QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { Linking, Text } from 'react-native';
import { getSessionCache } from '@/core/cache/sessionCache';
import { useAuth } from '@/core/session/useAuth';
import { useSettings } from '@/core/settings/settings';
import { TabNavigationProvider, useTabNavigation } from '@/navigation/TabNavigationContext';
import { setSecureItem } from '@/platform/store/secureStore';
import { renderVkText } from '@/text/renderVkText';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { useOpenVkEntity } from './useOpenVkEntity';

const service = testService();
beforeAll(async () => {
  await setSecureItem('server_config_override', JSON.stringify({ url: service.url }));
});

function Post({ text }: { text: string }) {
  const { openRef } = useOpenVkEntity();
  const entity = useTabNavigation().vkEntities.at(-1);
  const { isSuccess } = useSettings({ snapshot: true });
  return (
    <>
      {isSuccess && (
        <Text>{renderVkText(text, '#111111', '#0077ff', { onOpenVkRef: openRef })}</Text>
      )}
      <Text testID="viewer">{`${entity?.owner_id} ${entity?.name}`}</Text>
    </>
  );
}

test.each([
  [true, '[id7|Анна]', '7 Анна'],
  [true, '[gorod_u_morya|Город]', `-${TOWN} Город`],
  [true, 'vk.com/gorod_u_morya', `-${TOWN} vk.com/gorod_u_morya`],
  [true, '[nobody_at_all|Никто]', 'https://vk.com/nobody_at_all'],
  [false, '[gorod_u_morya|Город]', 'https://vk.com/gorod_u_morya'],
  [true, '[a_game|Игра]', 'https://vk.com/a_game'],
])('with the own VK key: %s, a press on %s leads to %s', async (hasKey, text, expected) => {
  const openURL = jest.spyOn(Linking, 'openURL').mockReset().mockResolvedValue();
  const data = connectedAccount(hasKey ? {} : { vk_token: '' });
  const account = await testAccount(service.url, { data });
  if (text.includes('a_game')) {
    // An application, whose number is also that of a community.
    const reply = { response: { type: 'vk_app', object_id: TOWN } };
    await account.fault({ path: '/vk/proxy', status: 200, body: reply });
  }
  await useAuth.getState().setTokens(account.accessToken, account.refreshToken);
  await render(
    <QueryClientProvider client={getSessionCache().queryClient}>
      <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
        <Post text={text} />
      </TabNavigationProvider>
    </QueryClientProvider>,
  );
  await fireEvent.press(await screen.findByRole('link'));
  await waitFor(() => {
    const shown = screen.getByTestId('viewer').props.children;
    expect([shown, openURL.mock.calls[0]?.[0]]).toContain(expected);
  });
});
