/*
 * Renders the switch for a signed-in test account, makes the saving requests fail and presses it
 * three times. It then expects three warnings with the same text and a switch that is on.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { useSettings } from '@/core/settings/settings';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { VideoSwitch } from './VideoSwitch';

const service = testService();

/**
 * Feeds the switch from the settings query, as the real page does, but renders nothing until the
 * data is there.
 */
function Page() {
  const { data } = useSettings();
  return data && <VideoSwitch stored={data.tg_download_video} />;
}

test('a switch pressed again and again without a connection, as the app advises, stays as wanted', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const toasts = collectToasts();
  await renderSignedIn(() => {}, Page);
  const control = await screen.findByRole('switch');
  // With the reply lost, the app can't know whether the setting was saved, hence the "Возможно" in
  // the expected text.
  await account.fault({ method: 'POST', path: '/settings', lost: 'reply', outage: 60_000 });
  // Presses once; `times` is the total number of toasts to wait for. With 2 it waits until the
  // second press has brought its own toast. `setImmediate` gives way to pending work between the
  // checks.
  const press = async (times: number) => {
    await fireEvent.press(control);
    while (toasts.length < times) await new Promise(setImmediate);
  };
  for (const times of [1, 2, 3]) await fastForward(press(times));
  const told = expect.stringContaining('Возможно, настройка не сохранена');
  expect(toasts).toEqual([told, told, told]);
  expect(screen.getByRole('switch')).toBeChecked();
});
