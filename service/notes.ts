/*
 * Defines notes as records with one text of limited length.
 */
import { z } from 'zod';
import { recordList } from './recordList';

const text = z.string().max(65536);

export const notes = recordList({
  name: 'notes',
  create: z.object({ text }),
  update: z.object({ text: text.optional() }),
});
