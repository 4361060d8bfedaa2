/*
 * Describes what an editor of a shared garage may send and what comes back, largely by narrowing
 * or extending the schemas of the garage and of stories. Requests are built with
 * `lazyStrictObject`, replies with `lazyObject`, where many fields have a default for a reply that
 * lacks them. `sharedBody` cuts a body to the given keys, validates it and hands back the parsed
 * data or throws. `revisionConfig` supplies the revision that goes with a mutation, and
 * `personalOnly` takes the place of an operation that a shared garage doesn't offer.
 */
import { z } from 'zod';
import { limitedList, openMap, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject, lazyStrictObject } from '@/records/lazyObject';
import {
  GarageItemSchema,
  ScheduleRequestSchema,
  ScheduleValidateRequestSchema,
} from '@/records/posts/garage';
import { changeFields, RECORD_TEXT_MAX } from '@/records/posts/postFields';
import { StoryPreviewRequestSchema, StoryUploadRequestSchema } from '@/records/posts/story';

const attachments = () =>
  limitedList(openMap(), 10, { message: 'В посте может быть не больше 10 вложений' });

/**
 * Mirrors in types what `nullish` does at run time, because `Object.fromEntries` loses the link
 * between a key and its schema.
 */
type Nullish<F extends z.core.$ZodShape> = { [K in keyof F]: z.ZodOptional<z.ZodNullable<F[K]>> };

/**
 * Lets each field be left out or null, so that an update can carry just what changes. Around
 * `z.null()` it leaves only null and absence: `publish_warning` can be cleared but not set.
 */
const nullish = <F extends z.core.$ZodShape>(fields: F) =>
  Object.fromEntries(
    Object.entries(fields).map(([key, field]) => [key, z.nullish(field)]),
  ) as Nullish<F>;

/** The fields that an editor may change in a team's post: not its community, and only two values of `status`. */
export const SharedGarageUpdateSchema = lazyStrictObject(() =>
  nullish({
    ...changeFields(),
    status: z.enum(['pending', 'scheduled']),
    attachments: attachments(),
    auto_comment_attachments: attachments(),
    publish_warning: z.null(),
  }),
);

/**
 * Keys after the spread win: `attachments` gets a default of an empty list here, while `status`
 * and `auto_comment_attachments` stay nullish as in the update. With the spread last, the nullish
 * `attachments` would win.
 */
export const SharedGarageCreateSchema = lazyStrictObject(() => ({
  ...SharedGarageUpdateSchema.shape,
  text: text(RECORD_TEXT_MAX).default(''),
  attachments: attachments().default([]),
  source_url: text(2048).default(''),
  source_group_name: text(512).default(''),
}));

/**
 * `shape` brings over the fields with their own checks, but not a check attached to the source
 * object as a whole. The same holds for the other schemas here built from a `shape`.
 */
export const SharedScheduleRequestSchema = lazyStrictObject(() => ScheduleRequestSchema.shape);

export const SharedScheduleValidateSchema = lazyStrictObject(
  () => ScheduleValidateRequestSchema.shape,
);

/**
 * `scheduled_at` may be any text here, its format isn't checked; `exclude_item_id` may be absent
 * or null, but otherwise has to be a GUID.
 */
export const SharedTimerRequestSchema = lazyStrictObject(() => ({
  scheduled_at: z.string(),
  exclude_item_id: z.guid().nullish(),
}));

export const SHARED_BATCH_MAX = 100;

/**
 * Each item brings its own revision, since one request covers several records that change
 * independently.
 */
export const SharedBatchDeleteSchema = lazyStrictObject(() => ({
  items: limitedList(
    lazyStrictObject(() => ({ id: z.guid(), if_rev: z.int() })),
    SHARED_BATCH_MAX,
  ),
}));

/**
 * `end_date` takes a bare date or a date with time, with or without an offset; absent, it becomes
 * null.
 */
export const SharedPollCreateSchema = lazyStrictObject(() => ({
  question: text(256),
  answers: limitedList(z.string(), 10, {
    min: 2,
    message: 'В опросе должно быть от 2 до 10 вариантов ответа',
  }),
  is_anonymous: z.boolean().default(true),
  is_multiple: z.boolean().default(false),
  end_date: z
    .union([z.iso.date(), z.iso.datetime({ offset: true, local: true })])
    .nullable()
    .default(null),
}));

/**
 * A price of 0 fails, as `positive` demands more than zero. Without `photo_ids` the result holds
 * null, not an empty list.
 */
export const SharedMarketCreateSchema = lazyStrictObject(() => ({
  name: text(100),
  description: textOrNull(4096),
  price: z.number().positive(),
  currency: text(10).default('RUB'),
  category_id: z.int(),
  photo_ids: limitedList(z.int(), 5).nullable().default(null),
}));

/**
 * The body doesn't name the community, so `group_id` is taken out; the check of `photo_url` stays,
 * because it belongs to the field.
 */
export const SharedStoryPreviewSchema = lazyStrictObject(
  () => StoryPreviewRequestSchema.omit({ group_id: true }).shape,
);

export const SharedStoryUploadSchema = lazyStrictObject(
  () => StoryUploadRequestSchema.omit({ group_id: true }).shape,
);

/** An item of a shared garage; `can_edit`: this editor may change it. */
export const SharedGarageItemReadSchema = lazyObject(() => ({
  ...GarageItemSchema.shape,
  fail_code: textOrNull(),
  can_edit: z.boolean().default(false),
  bot_answers: z.null().default(null),
  bot_advertiser_incomplete: z.literal(false).default(false),
}));
/**
 * In this type `bot_answers` is just null and `bot_advertiser_incomplete` just false, whatever
 * `GarageItemSchema` says of them, since they follow its spread.
 */
export type SharedGarageItem = z.infer<typeof SharedGarageItemReadSchema>;

/**
 * `total` isn't compared with the length of `items`, so the two may differ.
 */
export const SharedGarageListSchema = lazyObject(() => ({
  items: z.array(SharedGarageItemReadSchema),
  total: z.int(),
}));

export const SharedWatermarkSchema = lazyObject(() => ({
  enabled: z.boolean().default(false),
  text: textOrNull(),
  bg_color: text().default('#000000'),
  text_color: text().default('#FFFFFF'),
}));
export type SharedWatermark = z.infer<typeof SharedWatermarkSchema>;

/** A shared garage's community as the editor sees it. */
export const SharedGarageProfileSchema = lazyObject(() => ({
  group_name: z.string(),
  watermark: SharedWatermarkSchema,
  story_link_supported: z.boolean().nullable().default(null),
  photo_layout: z.string(),
  source_template: z.string(),
  vk_source_template: z.string(),
  ads_allowed: z.boolean(),
  ord_enabled: z.boolean(),
  configured: z.boolean(),
  connection_status: orNewer(
    z.enum(['connected', 'login_required', 'reconnect_required', 'permissions_required']),
  ),
  can_publish: z.boolean(),
}));
export type SharedGarageProfile = z.infer<typeof SharedGarageProfileSchema>;

/**
 * Narrower than `TrashItemSchema`: the type can only be `garage`, and is filled in when the reply
 * omits it.
 */
export const SharedTrashItemSchema = lazyObject(() => ({
  id: z.guid(),
  entity_type: z.literal('garage').default('garage'),
  name: z.string(),
  details: textOrNull(),
  deleted_at: z.iso.datetime(),
}));

/**
 * `datetime` may be null but not absent, as it has no default.
 */
export const SharedNeighborSchema = lazyObject(() => ({
  id: z.string(),
  text: z.string(),
  datetime: z.string().nullable(),
  status: z.string(),
}));

/**
 * Null on either side means that there is no neighbour there; an absent side reads the same.
 */
export const SharedNeighborsSchema = lazyObject(() => ({
  before: SharedNeighborSchema.nullable().default(null),
  after: SharedNeighborSchema.nullable().default(null),
}));

export const SharedSchedulePreviewSchema = lazyObject(() => ({
  dates: z.array(z.string()).default([]),
  count: z.int().default(0),
  error: textOrNull(),
}));

/**
 * An empty reply reads as valid without warnings. The two fields are independent: a valid time may
 * still have warnings.
 */
export const SharedTimerResponseSchema = lazyObject(() => ({
  valid: z.boolean().default(true),
  warnings: z.array(z.string()).default([]),
}));

export const SharedBatchResultSchema = lazyObject(() => ({
  deleted_count: z.int().default(0),
  skipped_ids: z.array(z.guid()).default([]),
}));

/** Reduces `body` to `keys` and validates it, so that an invalid one throws before the request is sent. */
export function sharedBody<S extends z.ZodType>(
  schema: S,
  keys: readonly string[],
  body: object,
): z.output<S> {
  const known = new Set(keys);
  // Keys outside `keys` are gone before the schema sees them, so they can't fail the validation. A
  // listed key that `body` lacks isn't added, which leaves its default to the schema.
  const result = schema.safeParse(
    Object.fromEntries(Object.entries(body).filter(([key]) => known.has(key))),
  );
  // The parsed data, not `body`: defaults are filled in, such as `is_anonymous: true` for a poll
  // that doesn't set it.
  if (result.success) return result.data;
  // Screens show the message, and zod's own is a JSON dump of all issues.
  result.error.message = result.error.issues.map(({ message }) => message).join('\n');
  // Still the same `ZodError`, so a caller can read its `issues` as well as the new message.
  throw result.error;
}

/**
 * Puts the revision into the request's parameters: 3 gives `{ params: { if_rev: 3 } }`, while
 * undefined, '3' and 3.5 throw before there is a config to send.
 */
export function revisionConfig(if_rev: unknown): { params: { if_rev: number } } {
  // `Number.isInteger` doesn't narrow `unknown` for TypeScript, hence the cast below.
  if (!Number.isInteger(if_rev)) throw new Error('Shared mutations require if_rev');
  return { params: { if_rev: if_rev as number } };
}

/**
 * Throws at the call itself, not through a rejected promise. The return type `never` lets it stand
 * where a value of any type is expected.
 */
export function personalOnly(): never {
  throw new Error('This operation is available only in the personal garage');
}
