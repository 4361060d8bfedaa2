import type { QueryClient } from '@tanstack/react-query';
import { saveGroupRecord, useGroupRecord } from '@/core/settings/groupRecord';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import type { BirthdayConfig } from '@/records/settings/birthday';
import { readBirthdayConfig } from '@/records/settings/birthdayReader';

/** The form of the greetings page: `picked` is a picture that is still being uploaded. */
export type BirthdayForm = BirthdayConfig & { picked: DraftUpload | null };

export const toBirthdayForm = (config: BirthdayConfig): BirthdayForm => ({
  ...config,
  picked: null,
});

const toConfig = ({ picked, ...config }: BirthdayForm): BirthdayConfig => ({
  ...config,
  // Only an empty text stands for the standard one.
  text: config.text.trim() ? config.text : '',
});

const toRecord = (gid: string) => ({
  path: `/vk/birthday/${encodeURIComponent(gid)}/config`,
  queryKey: ['birthday', gid],
  read: readBirthdayConfig,
});

/** A community's greetings, and the journal of those that went out. */
export const useBirthdayConfig = (gid: string) => useGroupRecord(toRecord(gid));

/** Applies changes to the greetings as the service has them now, and resolves with the saved ones. */
export const saveBirthdayConfig = async (
  client: QueryClient,
  gid: string,
  onto: (form: BirthdayForm) => BirthdayForm,
): Promise<BirthdayForm> =>
  toBirthdayForm(
    await saveGroupRecord(client, toRecord(gid), (stored) =>
      toConfig(onto(toBirthdayForm(stored))),
    ),
  );
