import { act, render, screen } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import type { LeaveQuestion } from '@/navigation/leaveQuestion';
import {
  type TabNavigation,
  TabNavigationProvider,
  useTabNavigation,
} from '@/navigation/TabNavigationContext';
import { GlobalOverlay } from './GlobalOverlay';

let mockQuestion: LeaveQuestion;

// The layers answer the back button alike, whatever screens they hold.
jest.mock('./overlayScreens', () => {
  const { ComingScreen } = jest.requireActual<typeof import('./ComingScreen')>('./ComingScreen');
  const { useLeaveGuard } =
    jest.requireActual<typeof import('@/ui/form/useLeaveGuard')>('@/ui/form/useLeaveGuard');
  const titled = (title: string) => (props: { onBack: () => void }) => (
    <ComingScreen title={title} onBack={props.onBack} />
  );
  function Guarded({ onBack }: { onBack: () => void }) {
    useLeaveGuard((leave) => mockQuestion(leave), onBack);
    return titled('Охрана')({ onBack: () => {} });
  }
  return {
    overlayScreens: { stats: titled('Статистика'), comment_guard: Guarded },
    VkEntityLayerScreen: titled('ВКонтакте'),
  };
});

let navigation: TabNavigation;

function Probe() {
  const current = useTabNavigation();
  useLayoutEffect(() => {
    navigation = current;
  });
  return null;
}

async function open() {
  mockQuestion = () => false;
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

test('back leaves help, then one page of VK after another, then the overlay', async () => {
  await open();
  await act(async () => navigation.openOverlay('stats'));
  await act(async () => navigation.openVkEntity({ owner_id: '1' }));
  await act(async () => navigation.openVkEntity({ owner_id: '-2' }));
  await act(async () => navigation.openHelp({}));
  expect(shown()).toEqual(['Справка']);
  await back();
  expect(shown()).toEqual(['ВКонтакте']);
  await back();
  expect(shown()).toEqual(['ВКонтакте']);
  await back();
  expect(shown()).toEqual(['Статистика']);
  await back();
  expect(shown()).toEqual([]);
});

test('an overlay with unsaved work stays until its screen lets go', async () => {
  await open();
  await act(async () => navigation.openOverlay('comment_guard', { group_id: '1' }));
  const asked = jest.fn(() => true);
  mockQuestion = asked;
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
  mockQuestion = (leave) => {
    confirm = leave;
    return true;
  };
  await act(async () => navigation.openOverlay('comment_guard'));
  const action = jest.fn();
  await act(async () => navigation.leaveOverlays(action));
  expect(action).not.toHaveBeenCalled();
  await act(async () => meanwhile());
  await act(async () => confirm());
  expect(action).toHaveBeenCalledTimes(runs);
});
