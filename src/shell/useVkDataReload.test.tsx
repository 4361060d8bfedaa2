import { useQuery } from '@tanstack/react-query';
import { waitFor } from '@testing-library/react-native';
import { useSettings } from '@/core/settings/settings';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import type { Settings } from '@/records/settings/settings';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { testService } from '../../service/testing/testService';
import { useVkDataReload } from './useVkDataReload';

const service = testService();

test('VK’s queue follows the connected communities, the pages of people also the VK page that asks', async () => {
  await signInTestAccount(service.url, { data: connectedAccount() });
  const loads = { queue: 0, person: 0 };
  const { result, cache } = await renderSignedIn(() => {
    useVkDataReload();
    useQuery({ queryKey: ['vk-suggested'], queryFn: () => ++loads.queue });
    useQuery({ queryKey: ['vk-entity-info', 7], queryFn: () => ++loads.person });
    return useSettings({ snapshot: true });
  });
  await waitFor(() => expect(result.current.data).toBeDefined());
  expect(loads).toEqual({ queue: 1, person: 1 });
  const change = (fields: (settings: Settings) => Partial<Settings>) =>
    cache.setQueryData<Settings>(SETTINGS_KEY, (old) => old && { ...old, ...fields(old) });

  change(({ groups }) => ({ groups: groups.slice(1) }));
  await waitFor(() => expect(loads).toEqual({ queue: 2, person: 1 }));
  change(({ vk_auth }) => ({ vk_auth: { ...vk_auth, name: 'Другая страница' } as never }));
  await waitFor(() => expect(loads).toEqual({ queue: 3, person: 2 }));
  change(() => ({ default_include_source: true }));
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(loads).toEqual({ queue: 3, person: 2 });
});
