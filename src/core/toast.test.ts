import { onToast, toast } from './toast';

test('a toast that nobody could read yet is shown again after a change of account', () => {
  jest.useFakeTimers();
  const heard: string[] = [];
  const remount = () => onToast(({ message, action }) => heard.push(`${message} ${action?.label}`));
  let unmount = remount();
  toast.success('История опубликована', { label: 'Открыть', onPress: () => {} });
  unmount();
  unmount = remount();
  expect(heard).toEqual(['История опубликована Открыть', 'История опубликована undefined']);
  jest.advanceTimersByTime(1000);
  unmount();
  remount();
  expect(heard).toHaveLength(2);
});
