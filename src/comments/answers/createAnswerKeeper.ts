import { subscribeAccountSession } from '@/core/session/accountSession';
import { createLateWrite } from '@/core/session/lateWrites';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { ownWorkPlace } from '@/post/unsaved/ownWorkPlace';

type Texts = { read: () => string | null; restore: (kept: unknown) => void };

/** Keeps on the device what is being written, for the person who writes it: Android ends apps as it pleases. */
export function createAnswerKeeper({ read, restore }: Texts) {
  let key: string | undefined;
  let written: string | null = null;
  subscribeAccountSession(() => {
    [key, written] = [undefined, null];
  });

  const { write, touch } = createLateWrite(async () => {
    const text = read();
    if (!key || text === written) return;
    written = text;
    await (text === null ? deleteDeviceItem(key) : setDeviceItem(key, text));
  });

  return {
    write,
    touch,
    /** Once for each sign-in: takes over what was left. */
    async open(): Promise<void> {
      if (key) return;
      const place = ownWorkPlace('answers');
      key = place.key;
      const text = await getDeviceItem(key).catch(() => null);
      if (!text || !place.isCurrent()) return;
      try {
        restore(JSON.parse(text));
      } catch {
        // A damaged copy must not stand in the way of new answers.
      }
    },
  };
}
