import {
  type Attempts,
  type CreateConfig,
  findCreated,
  restoreAttempts,
} from '@/core/api/createIdempotently';
import { getSessionCache } from '@/core/cache/sessionCache';
import type { FormOptions } from './createPersistedForm';

export type MakingParts<Body> = { attempts: Attempts<Body> };

/** For the form of a new record: attempts to make it are kept with the fields that `bodyOf` sends. */
export const newRecordFormOptions = <Fields, Body, Made extends { id: string }>(
  making: CreateConfig<Body, Made>,
  bodyOf: (fields: Partial<Fields>) => Body,
): FormOptions<Fields, MakingParts<Body>> => ({
  more: ({ attempts }) => ({ attempts: restoreAttempts(attempts) }),
  async isSaved({ attempts, fields = {} }) {
    if (!attempts?.sent.length) return false;
    const made = await findCreated({ ...attempts, sent: [bodyOf(fields)] }, making);
    if (made) void getSessionCache().queryClient.invalidateQueries({ queryKey: making.listKey });
    return made !== undefined;
  },
});
