/*
 * Describes templates to recordList; attachments default to an empty list on creation, but not in
 * a partial update.
 */
import { z } from 'zod';
import { recordList } from './recordList';

const title = z.string().min(1).max(100);
const text = z.string().min(1).max(65536);
const attachments = z.array(z.unknown());

export const templates = recordList({
  name: 'templates',
  create: z.object({ title, text, attachments: attachments.default([]) }),
  update: z.object({ title, text, attachments }).partial(),
});
