import type { SharedContentItem } from '@/platform/sharedContent';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { textDigest } from '@/platform/textDigest';

const KEY = 'last_share';

const markOf = (items: SharedContentItem[]) =>
  textDigest(JSON.stringify(items.map(({ source }) => source)));

/** Android hands over the share that once started the app again when it restarts the app from its recents. */
export async function isRepeatedShare(items: SharedContentItem[]): Promise<boolean> {
  try {
    return (await getDeviceItem(KEY)) === (await markOf(items));
  } catch {
    return false;
  }
}

export async function rememberShare(items: SharedContentItem[]): Promise<void> {
  try {
    await setDeviceItem(KEY, await markOf(items));
  } catch (error) {
    console.warn('Share not remembered:', (error as Error).message);
  }
}
