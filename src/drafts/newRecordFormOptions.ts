import {
  type Attempts,
  type CreateConfig,
  findCreated,
  restoreAttempts,
} from '@/core/api/createIdempotently';
import { getSessionCache } from '@/core/cache/sessionCache';
import type { FormOptions } from './createPersistedForm';

export type CreateAttempts<Body> = { attempts: Attempts<Body> };

/**
 * `FormOptions` for the form of a new record: its draft also holds the attempts of `createIdempotently`, and is
 * deleted when one of them has created the record after all.
 */
export const newRecordFormOptions = <Fields, Body, Created extends { id: string }>(
  config: CreateConfig<Body, Created>,
  toBody: (fields: Partial<Fields>) => Body,
): FormOptions<Fields, CreateAttempts<Body>> => ({
  extra: ({ attempts }) => ({ attempts: restoreAttempts(attempts) }),
  async wasSaved({ attempts, fields = {} }) {
    if (!attempts?.sent.length) return false;
    const created = await findCreated({ ...attempts, sent: [toBody(fields)] }, config);
    if (created) void getSessionCache().queryClient.invalidateQueries({ queryKey: config.listKey });
    return created !== undefined;
  },
});
