import type { z } from 'zod';
import { sharedBody } from '@/records/posts/sharedGarage';

/** What a team's garage takes of a body, checked against its shape. */
export const checkedBody = <S extends z.ZodObject>(schema: S, body: object) =>
  sharedBody(schema, Object.keys(schema.shape), body);
