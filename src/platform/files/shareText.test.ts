import { File } from 'expo-file-system';
import { shareAsync } from 'expo-sharing';
import { Share } from 'react-native';
import { shareText } from './shareText';

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn(async () => {}) }));
jest.spyOn(Share, 'share').mockResolvedValue({ action: 'sharedAction', activityType: undefined });

test('a text too long for a message is shared whole, as a file', async () => {
  await shareText('короткий', 'a.csv', 'text/csv');
  expect(Share.share).toHaveBeenCalledWith({ message: 'короткий', title: 'a.csv' });

  const long = 'строка;1\n'.repeat(50_000);
  await shareText(long, 'b.csv', 'text/csv');
  expect(Share.share).toHaveBeenCalledTimes(1);
  const [uri = ''] = jest.mocked(shareAsync).mock.lastCall ?? [];
  expect(await new File(uri).text()).toBe(long);
});
