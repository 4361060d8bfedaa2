import {
  buildSettingsPayload,
  formFromServer,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { createSecureEditsStorage } from '@/drafts/createSecureEditsStorage';
import { readSettingsRecord } from '@/records/settings/settingsReader';

/** As settings records, so that what is damaged or of an older version is read like one of those. */
export const settingsEditsStorage = () =>
  createSecureEditsStorage<SettingsForm>('settings', {
    toText: ({ value, bases }) =>
      JSON.stringify([value, ...bases].map((form) => buildSettingsPayload(form, null))),

    fromText(text) {
      const [value, first, ...others] = (JSON.parse(text) as unknown[])
        .map(readSettingsRecord)
        .flatMap((record) => (record ? formFromServer(record) : []));
      return value && first && { value, bases: [first, ...others] };
    },
  });
