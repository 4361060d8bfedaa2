import {
  buildSettingsPayload,
  formFromServer,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { deleteDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { inTurn } from '@/platform/store/inTurn';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { ownWorkPlace } from '@/post/unsaved/ownWorkPlace';
import type { EditsShelf } from '@/post/unsaved/useKeptEdits';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import type { Edits } from '@/ui/form/createRecordForm';

/** They hold keys, so only a sign of them stands in the plain store, where unsaved work is looked for. */
export function settingsShelf(): EditsShelf<SettingsForm> {
  const { key, isCurrent } = ownWorkPlace('settings');
  // Secure storage takes its own turns by the key alone.
  const inOrder = (steps: () => Promise<void>) => inTurn(`${key} edits`, steps);
  return {
    async read() {
      const text = await getSecureItem(key);
      return text ? editsOf(text) : undefined;
    },
    keep: (edits) =>
      inOrder(async () => {
        if (isCurrent()) await setDeviceItem(key, 'kept securely');
        // Whoever has signed out by choice leaves nothing behind.
        if (isCurrent()) await setSecureItem(key, textOf(edits));
      }),
    drop: () =>
      inOrder(async () => {
        await deleteSecureItem(key);
        await deleteDeviceItem(key);
      }),
    pauseMs: 1000,
  };
}

/** As settings records, so that what is damaged or of an older version is read like one of those. */
const textOf = ({ value, bases }: Edits<SettingsForm>) =>
  JSON.stringify([value, ...bases].map((form) => buildSettingsPayload(form, null)));

function editsOf(text: string): Edits<SettingsForm> | undefined {
  const [value, first, ...others] = (JSON.parse(text) as unknown[])
    .map(readSettingsRecord)
    .flatMap((record) => (record ? formFromServer(record) : []));
  return value && first && { value, bases: [first, ...others] };
}
