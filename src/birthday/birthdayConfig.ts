import type { QueryClient } from '@tanstack/react-query';
import { birthdayRecord, saveGroupRecord, useGroupRecord } from '@/core/settings/groupRecord';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import type { BirthdayConfig } from '@/records/settings/birthday';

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

/** A community's greetings, and the journal of those that went out. */
export const useBirthdayConfig = (gid: string) => useGroupRecord(birthdayRecord(gid));

/** Applies changes to the greetings as the service has them now, and resolves with the saved ones. */
export const saveBirthdayConfig = async (
  client: QueryClient,
  gid: string,
  onto: (form: BirthdayForm) => BirthdayForm,
): Promise<BirthdayForm> =>
  toBirthdayForm(
    await saveGroupRecord(client, birthdayRecord(gid), (stored) =>
      toConfig(onto(toBirthdayForm(stored))),
    ),
  );
