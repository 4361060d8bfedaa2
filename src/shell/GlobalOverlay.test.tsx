import { act, render, screen } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';
import { DeviceEventEmitter, Keyboard } from 'react-native';
import { changeAccountSession } from '@/core/session/accountSession';
import type { LeaveQuestion } from '@/navigation/leaveQuestion';
import {
  type TabNavigation,
  TabNavigationProvider,
  useTabNavigation,
} from '@/navigation/TabNavigationContext';
import { useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { GlobalOverlay } from './GlobalOverlay';
import type { Screens } from './screens';

let question: LeaveQuestion;

function Titled({ title, onBack }: { title: string; onBack: () => void }) {
  useBackPress(onBack);
  return <ScreenHeader title={title} onBack={onBack} />;
}

const titled = (title: string) => (props: { onBack: () => void }) => (
  <Titled title={title} {...props} />
);

function Guarded({ onBack }: { onBack: () => void }) {
  useLeaveGuard((leave) => question(leave), onBack);
  return <ScreenHeader title="Охрана" onBack={onBack} />;
}

// The layers answer the back button alike, whatever screens they hold.
const screens = {
  overlayScreens: { stats: titled('Статистика'), comment_guard: Guarded },
  VkEntityLayerScreen: titled('ВКонтакте'),
} as unknown as Screens;

let navigation: TabNavigation;

function Probe() {
  const current = useTabNavigation();
  useLayoutEffect(() => {
    navigation = current;
  });
  return null;
}

async function open() {
  question = () => false;
  await render(
    <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
      <Probe />
      <GlobalOverlay screens={screens} />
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

test('a page opens without the keyboard: the field below it stays mounted and would keep it', async () => {
  await open();
  const dismiss = jest.spyOn(Keyboard, 'dismiss');
  await act(async () => navigation.openOverlay('stats'));
  await act(async () => navigation.openVkEntity({ owner_id: '1' }));
  await act(async () => navigation.openHelp({}));
  expect(dismiss).toHaveBeenCalledTimes(3);
});

test('an overlay with unsaved work stays until its screen lets go', async () => {
  await open();
  await act(async () => navigation.openOverlay('comment_guard', { group_id: '1' }));
  const asked = jest.fn(() => true);
  question = asked;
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
  question = (leave) => {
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
