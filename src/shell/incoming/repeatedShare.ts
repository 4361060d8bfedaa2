import { hashText } from '@/platform/hashText';
import type { SharedContentItem } from '@/platform/sharedContent';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';

const KEY = 'last_share';

const hashShare = (items: SharedContentItem[]) =>
  hashText(JSON.stringify(items.map(({ source }) => source)));

/**
 * When Android restarts the app from the list of recent apps, it delivers the share that once started it
 * again.
 */
export async function isRepeatedShare(items: SharedContentItem[]): Promise<boolean> {
  try {
    return (await getDeviceItem(KEY)) === (await hashShare(items));
  } catch {
    return false;
  }
}

export async function rememberShare(items: SharedContentItem[]): Promise<void> {
  try {
    await setDeviceItem(KEY, await hashShare(items));
  } catch (error) {
    console.warn('Share not remembered:', (error as Error).message);
  }
}
