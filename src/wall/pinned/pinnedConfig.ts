import { z } from 'zod';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { askUntilAnswered, verifyDeletion } from '@/core/api/writeOutcome';
import { wholeNumber } from '@/records/fields';

const ConfigSchema = z.object({
  has_config: z.boolean(),
  /** With variables, not their values. */
  text: z.string().nullish().catch(null),
  /** The post that the server renews. */
  current_post_id: wholeNumber().nullish().catch(null),
  republish_cycle_minutes: wholeNumber().nullish().catch(null),
  interval_minutes: wholeNumber().nullish().catch(null),
});
export type PinnedPostConfig = z.output<typeof ConfigSchema>;

type NewPinnedConfig = {
  text: string;
  attachments_str: string;
  republish_cycle_minutes: number;
  interval_minutes: number;
  current_post_id: number;
};

const getConfigPath = (groupId: string) => `/vk/pinned/config/${groupId}`;

export const fetchPinnedConfig = async (groupId: string): Promise<PinnedPostConfig> =>
  validateReply((await api.get(getConfigPath(groupId))).data, ConfigSchema);

/**
 * The server doesn't return the attachments, so after a lost reply nothing can be verified. The request is
 * idempotent, so it is sent again instead.
 */
export const savePinnedConfig = (group_id: string, config: NewPinnedConfig): Promise<unknown> =>
  askUntilAnswered(() =>
    api.post('/vk/pinned/config', { group_id, ...config }, { _anyReply: true }),
  );

export const deletePinnedConfig = (groupId: string) =>
  verifyDeletion(
    api.delete(getConfigPath(groupId)),
    async () => !(await fetchPinnedConfig(groupId)).has_config,
  );
