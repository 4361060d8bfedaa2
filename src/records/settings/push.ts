/*
 * Lists the kinds of push notification and holds the schemas for registering a browser for Web
 * Push, testing it and asking for its state. Subscribing takes the endpoint together with both
 * keys; `WebPushEndpointRequestSchema` takes the endpoint alone.
 */
import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';

export const PUSH_TYPES = [
  'bot_lead',
  'new_message',
  'community_message',
  'new_suggested',
  'post_published',
  'story_published',
  'post_error',
  'story_error',
  'bot_settings',
  'ord_reports',
  'ord_error',
  'parser_order',
  'parser_message',
  'offer_updated',
  'push_test',
  'vk_token_invalid',
  'comment_guard',
  'birthday_error',
] as const;
export const PushTypeSchema = z.enum(PUSH_TYPES);
type PushType = z.infer<typeof PushTypeSchema>;
export const DEFAULT_PUSH_TYPE: PushType = 'push_test';

export const WEB_PUSH_ENDPOINT_MAX = 2048;

/**
 * The URL-safe alphabet has '-' and '_' where plain Base64 has '+' and '/'. Padding may stand at
 * the end but is not required.
 */
const BASE64URL = /^[A-Za-z0-9_-]+=*$/;

export const WebPushKeyResponseSchema = lazyObject(() => ({ public_key: z.string() }));

/**
 * The lengths count the characters of the encoded text, padding included, not the decoded bytes.
 */
export const WebPushKeysSchema = lazyObject(() => ({
  p256dh: z.string().min(80).max(100).regex(BASE64URL),
  auth: z.string().min(16).max(32).regex(BASE64URL),
}));

export const WebPushSubscribeRequestSchema = lazyObject(() => ({
  endpoint: z.url().min(10).max(WEB_PUSH_ENDPOINT_MAX),
  keys: WebPushKeysSchema,
}));

/**
 * Takes the endpoint as a plain string within the length limits, whereas
 * `WebPushSubscribeRequestSchema` also demands that it is a URL.
 */
export const WebPushEndpointRequestSchema = lazyObject(() => ({
  endpoint: z.string().min(10).max(WEB_PUSH_ENDPOINT_MAX),
}));

export const WebPushStatusResponseSchema = lazyObject(() => ({ active: z.boolean() }));

/** "gone": the browser's endpoint no longer exists. */
export const WebPushTestResultSchema = z.enum(['ok', 'gone', 'error']);

/**
 * `sent` is the number 0 or 1; a boolean is refused.
 */
export const WebPushTestResponseSchema = lazyObject(() => ({
  sent: z.literal([0, 1]),
  result: WebPushTestResultSchema,
}));

/** The account's active push registrations; `current_token_active`: is this device among them? */
export const NotificationsStatusResponseSchema = lazyObject(() => ({
  active_tokens: z.int(),
  current_token_active: z.boolean().nullish(),
  web_active: z.int().default(0),
}));
export type NotificationsStatus = z.infer<typeof NotificationsStatusResponseSchema>;
