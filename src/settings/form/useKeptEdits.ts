import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';
import {
  deleteAccountSecret,
  readAccountSecret,
  writeAccountSecret,
} from '@/core/session/accountSecrets';
import { captureAccountSession } from '@/core/session/accountSession';
import {
  buildSettingsPayload,
  formFromServer,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { inTurn } from '@/platform/inTurn';
import { readSettingsRecord } from '@/records/settingsReader';
import { type Edits, isChanged } from '@/ui/form/createRecordForm';
import type { RecordForm } from '@/ui/form/useRecordForm';

const base = '@settings_edits';

/** A crash costs no more than the typing of this time. */
const WRITE_DELAY_MS = 1000;

/**
 * Keeps unsaved edits on the device, apart from the copy of what is stored, and lays them over the
 * settings at the next start. They are deleted once they are saved or given up.
 */
export function useKeptEdits({ store, restore }: RecordForm<SettingsForm>, ready: boolean) {
  const [session] = useState(captureAccountSession);
  const [isRestored, setIsRestored] = useState(false);

  useEffect(() => {
    if (!ready) return;
    readAccountSecret(base, session)
      .then((text) => {
        const kept = text && editsOf(text);
        if (kept) restore(kept);
      })
      .catch((error: Error) => console.warn('Kept settings edits not read:', error.message))
      .finally(() => setIsRestored(true));
  }, [ready, session, restore]);

  const write = useEffectEvent(() => {
    const edits = store.getState();
    const text = isChanged(edits) ? textOf(edits) : null;
    inTurn(base, () =>
      text ? writeAccountSecret(base, session, text) : deleteAccountSecret(base, session),
    ).catch((error: Error) => console.warn('Settings edits not kept:', error.message));
  });

  useEffect(() => {
    if (!isRestored) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const writeNow = () => {
      if (!timer) return;
      clearTimeout(timer);
      timer = undefined;
      write();
    };
    const stopHearing = store.subscribe((edits, before) => {
      if (edits.value === before.value && edits.bases === before.bases) return;
      timer ??= setTimeout(writeNow, WRITE_DELAY_MS);
      // What has been saved or given up must not come back.
      if (!isChanged(edits)) writeNow();
    });
    const leaving = AppState.addEventListener('change', (state) => {
      if (state !== 'active') writeNow();
    });
    return () => {
      writeNow();
      stopHearing();
      leaving.remove();
    };
  }, [isRestored, store]);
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
