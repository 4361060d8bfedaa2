import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { beforeForcedSignOut } from '@/core/session/signInEvents';
import { onUnsavedForgotten, unsavedKey } from '@/core/session/unsavedKeys';
import {
  buildSettingsPayload,
  formFromServer,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { deleteDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { inTurn } from '@/platform/store/inTurn';
import { deleteSecureItem, getSecureItem, setSecureItem } from '@/platform/store/secureStore';
import { readSettingsRecord } from '@/records/settings/settingsReader';
import { type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { RecordForm } from '@/ui/form/useRecordForm';
import { tellOfLostEdits } from './tellOfLostEdits';

const base = 'settings';

/** A crash costs no more than the typing of this time. */
const WRITE_DELAY_MS = 1000;

/**
 * Keeps unsaved edits on the device, apart from the copy of what is stored, and lays them over the
 * settings at the next start. They are deleted once they are saved or given up.
 */
export function useKeptEdits({ store, restore }: RecordForm<SettingsForm>, ready: boolean) {
  const [key] = useState(() => unsavedKey(base));
  const [isRestored, setIsRestored] = useState(false);

  useEffect(() => {
    if (!ready) return;
    getSecureItem(key)
      .then((text) => {
        const kept = text && editsOf(text);
        if (kept) {
          restore(kept);
          tellOfLostEdits(store.getState(), kept);
        }
        // A save whose reply the app didn't live to see: at a later start it would undo newer changes.
        if (text && !isChanged(store.getState())) return forget(key);
      })
      .catch((error: Error) => console.warn('Kept settings edits not read:', error.message))
      .finally(() => setIsRestored(true));
  }, [ready, key, store, restore]);

  useEffect(() => {
    if (!isRestored) return;
    const session = captureAccountSession();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const write = async () => {
      if (!timer) return;
      clearTimeout(timer);
      timer = undefined;
      // Whoever has signed out by choice leaves nothing behind.
      if (!isAccountSessionCurrent(session)) return;
      const edits = store.getState();
      await inTurn(key, () => (isChanged(edits) ? keep(key, edits) : forget(key))).catch(
        (error: Error) => console.warn('Settings edits not kept:', error.message),
      );
    };
    const stopHearing = store.subscribe((edits, before) => {
      if (edits.value !== before.value || edits.bases !== before.bases) {
        timer ??= setTimeout(write, WRITE_DELAY_MS);
      }
      // Before a save that may get lost; and what has been saved or given up must not come back.
      if (edits.saving !== before.saving || !isChanged(edits)) void write();
    });
    const leaving = AppState.addEventListener('change', (state) => {
      if (state !== 'active') void write();
    });
    const stopLast = beforeForcedSignOut(write);
    return () => {
      void write();
      stopHearing();
      leaving.remove();
      stopLast();
    };
  }, [isRestored, store, key]);
}

/** They hold keys, so only a sign of them stands in the plain store, where unsaved work is looked for. */
async function keep(key: string, edits: Edits<SettingsForm>) {
  await setDeviceItem(key, 'kept securely');
  await setSecureItem(key, textOf(edits));
}

async function forget(key: string) {
  await deleteSecureItem(key);
  await deleteDeviceItem(key);
}

onUnsavedForgotten((keys) =>
  Promise.all(
    keys
      .filter((key) => key.includes(`:${base}:`))
      // A write under way would come back after it.
      .map((key) => inTurn(key, () => deleteSecureItem(key))),
  ),
);

/** As settings records, so that what is damaged or of an older version is read like one of those. */
const textOf = ({ value, bases }: Edits<SettingsForm>) =>
  JSON.stringify([value, ...bases].map((form) => buildSettingsPayload(form, null)));

function editsOf(text: string): Edits<SettingsForm> | undefined {
  const [value, first, ...others] = (JSON.parse(text) as unknown[])
    .map(readSettingsRecord)
    .flatMap((record) => (record ? formFromServer(record) : []));
  return value && first && { value, bases: [first, ...others] };
}
