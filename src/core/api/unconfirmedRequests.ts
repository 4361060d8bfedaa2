import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';

/**
 * What was asked of the service without an answer so far, each by a mark without blanks. The device keeps
 * them for the account, so that after a killed app somebody looks what became of them.
 */
export function createUnconfirmedRequests(name: string) {
  const change = (next: (marks: string[]) => string[]) => {
    const key = accountStorageKey(name);
    return runSerially(key, async () => {
      const kept = (await getDeviceItem(key).catch(() => null))?.split(' ').filter(Boolean) ?? [];
      const marks = next(kept);
      if (marks !== kept) await setDeviceItem(key, marks.join(' ')).catch(() => {});
      return kept;
    });
  };
  const without = (marks: string[], mark: string) => marks.filter((each) => each !== mark);
  return {
    read: () => change((marks) => marks),
    /** Tells whether it was in doubt before. */
    begin: async (mark: string) =>
      (await change((marks) => [...without(marks, mark), mark])).includes(mark),
    end: (mark: string) => change((marks) => without(marks, mark)),
  };
}
