import { Share } from 'react-native';
import { readLog } from '@/core/errors/localLog';

/** Android hands a shared text over in one piece of limited size; the newest lines say what happened. */
const SHARED_LENGTH = 100_000;

export async function shareLog(): Promise<void> {
  const log = await readLog();
  await Share.share({ message: log.slice(-SHARED_LENGTH), title: 'Razude crash log' }).catch(
    (error: Error) => console.warn('Log not shared:', error.message),
  );
}
