import type { z } from 'zod';
import { sharedBody } from '@/records/posts/sharedGarage';

/** Keeps the fields that a team's garage accepts, and validates them with their zod schema. */
export const validateSharedBody = <S extends z.ZodObject>(schema: S, body: object) =>
  sharedBody(schema, Object.keys(schema.shape), body);
