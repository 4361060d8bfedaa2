import { getSessionCache } from '@/core/cache/sessionCache';
import { type Attempts, attemptsFrom, findMade, type Making } from '@/core/service/makeOnce';
import type { FormOptions } from './createKeptForm';

export type MakingParts<Body> = { attempts: Attempts<Body> };

/** For the form of a new record: attempts to make it are kept with the fields that `bodyOf` sends. */
export const makingOptions = <Fields, Body, Made extends { id: string }>(
  making: Making<Body, Made>,
  bodyOf: (fields: Partial<Fields>) => Body,
): FormOptions<Fields, MakingParts<Body>> => ({
  more: ({ attempts }) => ({ attempts: attemptsFrom(attempts) }),
  async isSaved({ attempts, fields = {} }) {
    if (!attempts?.sent.length) return false;
    const made = await findMade({ ...attempts, sent: [bodyOf(fields)] }, making);
    if (made) void getSessionCache().queryClient.invalidateQueries({ queryKey: making.listKey });
    return made !== undefined;
  },
});
