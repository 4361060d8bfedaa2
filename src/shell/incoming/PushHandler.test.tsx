import { act, render } from '@testing-library/react-native';
import { useEffect } from 'react';
import type { LeaveQuestion } from '@/navigation/leaveQuestion';
import { startNativePushClicks } from '@/navigation/pushTaps';
import { TabNavigationProvider, useTabNavigation } from '@/navigation/TabNavigationContext';
import { PushHandler } from './PushHandler';

jest.mock('@/core/push/registration', () => ({
  requestNotificationPermissions: async () => false,
  registerPushToken: async () => false,
}));

let question: LeaveQuestion;

function OpenScreen() {
  const { overlayQuestions, activeOverlay } = useTabNavigation();
  useEffect(() => overlayQuestions.add((leave) => question(leave)), [overlayQuestions]);
  useEffect(() => {
    if (activeOverlay) opened.push(activeOverlay);
  }, [activeOverlay]);
  return null;
}

const response = (identifier: string, type: string) => ({
  actionIdentifier: 'default',
  notification: { date: 1, request: { identifier, content: { data: { type } } } },
});
const tap = (told: unknown) => {
  for (const listener of testDevice.noticeTaps) listener(told);
};

const opened: string[] = [];
let stop: () => void;
beforeEach(() => {
  question = () => false;
  opened.length = 0;
});
afterEach(() => {
  stop();
  jest.restoreAllMocks();
});

const showApp = () =>
  render(
    <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
      <OpenScreen />
      <PushHandler getActiveTab={() => 'home'} />
    </TabNavigationProvider>,
  );

test.each([
  [59, ['ord_reports']],
  [61, []],
])(
  'a tap that started the app, told twice, waits %i seconds for the main screen',
  async (seconds, places) => {
    const told = response(`after ${seconds}`, 'ord_error');
    testDevice.launchTap = told;
    stop = startNativePushClicks();
    await act(async () => {});
    tap(told);
    expect(testDevice.launchTap).toBeNull();

    const now = Date.now();
    jest.spyOn(Date, 'now').mockReturnValue(now + seconds * 1000);
    await showApp();
    expect(opened).toEqual(places);
  },
);

test('an app that comes back with the tap that had once started it opens nothing', async () => {
  for (const places of [['ord_reports'], []]) {
    opened.length = 0;
    testDevice.launchTap = response('yesterday', 'ord_error');
    stop = startNativePushClicks();
    const app = await showApp();
    expect(opened).toEqual(places);
    await app.unmount();
    stop();
  }
});

test('a tap waits for the answer of a screen with unsaved work', async () => {
  let leave = () => {};
  question = (agreed) => {
    leave = agreed;
    return true;
  };
  stop = startNativePushClicks();
  await showApp();
  await act(async () => tap(response('2', 'birthday_error')));
  expect(opened).toEqual([]);
  await act(async () => leave());
  expect(opened).toEqual(['birthday']);
});
