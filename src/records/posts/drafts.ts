import { z } from 'zod';
import { BaseSchema } from '@/records/base';
import { dateTimeOrNull, open, text } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { type PostAttachment, RECORD_TEXT_MAX } from '@/records/posts/postFields';

const draftFields = () => ({
  attachments: z.array(open<PostAttachment>()).default([]),
  ai_generated: z.boolean().default(false),
  scheduled_at: dateTimeOrNull(),
});

export const DraftCreateSchema = lazyObject(() => ({
  text: text(RECORD_TEXT_MAX).refine((value) => value.trim(), 'Draft text must not be empty'),
  ...draftFields(),
}));

export const DraftSchema = lazyObject(() => ({
  ...BaseSchema.shape,
  text: text(RECORD_TEXT_MAX),
  ...draftFields(),
}));
export type Draft = z.infer<typeof DraftSchema>;
