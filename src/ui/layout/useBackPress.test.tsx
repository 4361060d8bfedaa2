/*
 * Checks the order in which `useBackPress` answers the back button when a page and a panel inside
 * it both listen.
 */
import { act, render } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { useBackPress } from './useBackPress';

const closed: string[] = [];

function Panel({ isOpen }: { isOpen: boolean }) {
  useBackPress(isOpen ? () => closed.push('panel') : undefined);
  return null;
}

function Page({ isPanelOpen }: { isPanelOpen: boolean }) {
  useBackPress(() => closed.push('page'));
  return <Panel isOpen={isPanelOpen} />;
}

test('the back button closes a panel before the page that was built together with it', async () => {
  const back = () => act(async () => DeviceEventEmitter.emit('hardwareBackPress'));
  // The panel must start closed. React runs a child's effects before its parent's, so a panel open
  // from the start would register before the page.
  const { rerender } = await render(<Page isPanelOpen={false} />);
  await rerender(<Page isPanelOpen />);
  await back();
  await rerender(<Page isPanelOpen={false} />);
  await back();
  expect(closed).toEqual(['panel', 'page']);
});
