/*
 * Validates what the team service replies about workspaces, members, invitations and the audit
 * log. Nothing has a default, so a missing required field fails the record instead of being filled
 * in. Roles and states go through `orNewer`, which lets values outside the known lists pass, and
 * ids of VK communities must be above zero.
 */
import { z } from 'zod';
import { orNewer, wholeNumber } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';

export const TeamStateSchema = lazyObject(() => ({
  enabled: z.boolean(),
  email: z.string(),
  email_verified: z.boolean(),
}));
export type TeamState = z.infer<typeof TeamStateSchema>;

const TeamRoleSchema = z.enum(['owner', 'editor']);

/**
 * `editors_ads` is required, so a reply without it is rejected and not read as false.
 */
export const TeamWorkspaceSchema = lazyObject(() => ({
  id: z.guid(),
  name: z.string(),
  role: orNewer(TeamRoleSchema),
  access_version: wholeNumber(),
  editors_ads: z.boolean(),
}));
export type TeamWorkspace = z.infer<typeof TeamWorkspaceSchema>;

const TeamConnectionSchema = z.enum([
  'connected',
  'login_required',
  'permissions_required',
  'reconnect_required',
]);
export type TeamConnection = z.infer<typeof TeamConnectionSchema>;

/** A VK community of a workspace; `id` is the service's id, `vk_group_id` VK's. */
export const TeamCommunitySchema = lazyObject(() => ({
  id: z.guid(),
  vk_group_id: wholeNumber().refine((id) => id > 0),
  name: z.string(),
  connection_status: orNewer(TeamConnectionSchema).optional(),
}));
export type TeamCommunity = z.infer<typeof TeamCommunitySchema>;

/**
 * `email` may be missing or null, but `display_name` must be a string. `community_ids` must be
 * sent even when it is empty.
 */
export const TeamMemberSchema = lazyObject(() => ({
  id: z.guid(),
  user_id: z.guid(),
  display_name: z.string(),
  email: z.string().nullish(),
  role: orNewer(TeamRoleSchema),
  state: orNewer(z.enum(['active', 'revoked'])),
  access_version: wholeNumber(),
  community_ids: z.array(z.guid()),
}));
export type TeamMember = z.infer<typeof TeamMemberSchema>;

/**
 * Unlike a member's, this `email` may be left out but not be null. `community_ids` and
 * `community_names` are checked separately, so nothing here guarantees equal lengths. `expires_at`
 * is any string: its format isn't checked.
 */
export const TeamInvitationSchema = lazyObject(() => ({
  id: z.guid(),
  workspace_id: z.guid(),
  workspace_name: z.string(),
  community_ids: z.array(z.guid()),
  community_names: z.array(z.string()),
  state: orNewer(z.enum(['pending', 'accepted', 'declined', 'revoked', 'expired'])),
  expires_at: z.string(),
  email: z.string().optional(),
}));
export type TeamInvitation = z.infer<typeof TeamInvitationSchema>;

/**
 * There is only VK's id here and no id of the service, unlike in `TeamCommunitySchema`.
 */
export const TeamAvailableCommunitySchema = lazyObject(() => ({
  vk_group_id: wholeNumber().refine((id) => id > 0),
  name: z.string(),
}));
export type TeamAvailableCommunity = z.infer<typeof TeamAvailableCommunitySchema>;

/**
 * Two kinds of absence differ here: nullish fields may be left out, while `community_id`,
 * `object_id` and `request_id` must be sent, if only as null. `action` and `result` are free
 * texts, so new ones need no change here.
 */
export const TeamAuditEventSchema = lazyObject(() => ({
  id: z.guid(),
  actor_user_id: z.guid(),
  actor_email: z.string().nullish(),
  actor_display_name: z.string().nullish(),
  community_name: z.string().nullish(),
  object_label: z.string().nullish(),
  community_id: z.guid().nullable(),
  object_id: z.guid().nullable(),
  action: z.string(),
  result: z.string(),
  created_at: z.string(),
  request_id: z.string().nullable(),
}));
export type TeamAuditEvent = z.infer<typeof TeamAuditEventSchema>;

/** The reply of a team write that returns no record. */
export const TeamOkReply = lazyObject(() => ({ ok: z.literal(true) }));
