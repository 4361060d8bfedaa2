import { act, render, screen } from '@testing-library/react-native';
import { useEffect } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import { fireOpenOverlay } from '@/navigation/buses';
import {
  type BackGuard,
  type TabNavigation,
  TabNavigationProvider,
  useTabNavigation,
} from '@/navigation/TabNavigationContext';
import { GlobalOverlay } from './GlobalOverlay';

// The layers answer the back button alike, whatever screens they hold.
jest.mock('./overlayScreens', () => {
  const { ComingScreen } = jest.requireActual<typeof import('./ComingScreen')>('./ComingScreen');
  const titled = (title: string) => (props: { onBack: () => void }) => (
    <ComingScreen title={title} onBack={props.onBack} />
  );
  return {
    overlayScreens: { stats: titled('Статистика'), comment_guard: titled('Охрана') },
    VkEntityLayerScreen: titled('ВКонтакте'),
  };
});

let navigation: TabNavigation;
let guard: BackGuard | null;

/** Stands for the open screen, which puts its guard into the slot. */
function Probe() {
  const current = useTabNavigation();
  useEffect(() => {
    navigation = current;
    current.overlayBackGuardRef.current = guard;
  });
  return null;
}

async function open() {
  guard = null;
  await render(
    <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
      <Probe />
      <GlobalOverlay />
    </TabNavigationProvider>,
  );
}

const back = () => act(async () => DeviceEventEmitter.emit('hardwareBackPress'));
// What a screen reader finds: the topmost layer alone.
const shown = () => screen.queryAllByRole('header').map((title) => title.props.children);

test('back leaves help, then the VK viewer, then the overlay', async () => {
  await open();
  await act(async () => fireOpenOverlay('stats'));
  await act(async () => navigation.openVkEntity({ owner_id: '1' }));
  await act(async () => navigation.openHelp({}));
  expect(shown()).toEqual(['Справка']);
  await back();
  expect(shown()).toEqual(['ВКонтакте']);
  await back();
  expect(shown()).toEqual(['Статистика']);
  await back();
  expect(shown()).toEqual([]);
});

test('an overlay with unsaved work stays until its guard lets go', async () => {
  await open();
  await act(async () => navigation.openOverlay('comment_guard', { group_id: '1' }));
  const asked = jest.fn(() => true);
  guard = asked;
  await act(async () => navigation.openOverlay('comment_guard', { group_id: '1', tab: 'journal' }));
  await back();
  expect(asked).toHaveBeenCalledTimes(1);
  expect(shown()).toEqual(['Охрана']);
  asked.mockReturnValue(false);
  await back();
  expect(shown()).toEqual([]);
});

test.each<[string, () => void, number]>([
  ['at once', () => {}, 1],
  ['after another navigation', () => navigation.openHelp({}), 0],
  ['after the account changed', () => changeAccountSession('another account'), 0],
])('leaving is confirmed %s', async (_, meanwhile, runs) => {
  await open();
  let confirm = () => {};
  guard = (finish) => {
    confirm = finish ?? confirm;
    return true;
  };
  await act(async () => navigation.openOverlay('stats'));
  const action = jest.fn();
  await act(async () => navigation.leaveOverlays(action));
  expect(action).not.toHaveBeenCalled();
  await act(async () => meanwhile());
  await act(async () => confirm());
  expect(action).toHaveBeenCalledTimes(runs);
});
