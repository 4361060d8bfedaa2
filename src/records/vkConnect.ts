import { z } from 'zod';
import { lazyObject } from '@/records/lazyObject';

const ids = () => z.array(z.coerce.string()).nullish();
const textOrNone = () => z.string().nullish();

export const VkConnectStartReplySchema = lazyObject(() => ({
  connect_id: z.string().min(1),
  url: z.url(),
}));
export type VkConnectStartReply = z.infer<typeof VkConnectStartReplySchema>;

/** How a login at VK stands; any `status` but "done" and "error" means that it goes on. */
export const VkConnectStatusReplySchema = lazyObject(() => ({
  status: z.string(),
  error: textOrNone(),
  name: textOrNone(),
  photo_url: textOrNone(),
  scopes: z.array(z.string()).nullish(),
  groups_without_rights: ids(),
}));
export type VkConnectStatusReply = z.infer<typeof VkConnectStatusReplySchema>;

/** A community that the connected page may edit. */
export const VkEditorGroupSchema = lazyObject(() => ({
  id: z.int().positive(),
  name: z.string(),
  photo_100: z.string().nullish(),
  members_count: z.number().nullish(),
  /** The account publishes to it already. */
  connected: z.boolean().default(false),
  /** VK's own: 1 moderator, 2 editor, 3 administrator. */
  admin_level: z.number().nullish(),
}));
export type VkEditorGroup = z.infer<typeof VkEditorGroupSchema>;

export const VkEditorGroupsReplySchema = lazyObject(() => ({
  items: z.array(VkEditorGroupSchema).nullish(),
}));

/** What VK says about an access key. */
export const VkTokenVerifyReplySchema = lazyObject(() => ({
  ok: z.boolean(),
  error: textOrNone(),
  is_community: z.boolean().nullish(),
  group_id: z.coerce.string().nullish(),
  group_name: textOrNone(),
  missing_required: z.array(z.string()).nullish(),
  /** The key in the form to store. */
  token: textOrNone(),
}));
export type VkTokenVerifyReply = z.infer<typeof VkTokenVerifyReplySchema>;
