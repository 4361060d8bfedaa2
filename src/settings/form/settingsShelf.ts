import {
  buildSettingsPayload,
  formFromServer,
  type SettingsForm,
} from '@/core/settings/settingsForm';
import { secureShelf } from '@/post/unsaved/secureShelf';
import { readSettingsRecord } from '@/records/settings/settingsReader';

/** As settings records, so that what is damaged or of an older version is read like one of those. */
export const settingsShelf = () =>
  secureShelf<SettingsForm>('settings', {
    toText: ({ value, bases }) =>
      JSON.stringify([value, ...bases].map((form) => buildSettingsPayload(form, null))),

    fromText(text) {
      const [value, first, ...others] = (JSON.parse(text) as unknown[])
        .map(readSettingsRecord)
        .flatMap((record) => (record ? formFromServer(record) : []));
      return value && first && { value, bases: [first, ...others] };
    },
  });
