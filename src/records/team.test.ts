/*
 * Runs sample replies of the team service through their schemas. Each sample is a valid record,
 * and the table changes one field at a time to show which deviations are tolerated: values unknown
 * to the app pass, while missing or malformed required fields fail.
 */
import { generateUuidv7 } from '@/records/idsAndTimes';
import {
  TeamAuditEventSchema,
  TeamCommunitySchema,
  TeamInvitationSchema,
  TeamMemberSchema,
  TeamOkReply,
  TeamWorkspaceSchema,
} from '@/records/team';

/**
 * One id serves for every record and reference, since the schemas check the form of an id and not
 * whether it points to the right thing.
 */
const id = generateUuidv7();
const workspace = { id, name: 'Афиша', role: 'owner', access_version: 1, editors_ads: false };
const community = { id, vk_group_id: 5, name: 'Афиша' };
const member = {
  id,
  user_id: id,
  display_name: 'Анна',
  role: 'editor',
  state: 'active',
  access_version: 1,
  community_ids: [id],
};
const invitation = {
  id,
  workspace_id: id,
  workspace_name: 'Афиша',
  community_ids: [],
  community_names: [],
  state: 'pending',
  expires_at: '2026-03-04T09:00:00Z',
};
/**
 * The three null fields must be present as null. The optional names and the email of the actor are
 * left out on purpose, which has to pass as well.
 */
const event = {
  id,
  actor_user_id: id,
  community_id: null,
  object_id: null,
  action: 'joined',
  result: 'ok',
  created_at: '2026-03-04T09:00:00Z',
  request_id: null,
};

// Setting a field to undefined stands for a reply without it. A whole number may come as text, so
// '2' passes where 2.5 fails, and "lost" passes because an unknown state must not make the record
// unreadable. The reply { ok: 'true' } fails, as a literal is not converted.
test.each([
  [TeamWorkspaceSchema, workspace, true],
  [TeamWorkspaceSchema, { ...workspace, editors_ads: undefined }, false],
  [TeamWorkspaceSchema, { ...workspace, access_version: 2.5 }, false],
  [TeamWorkspaceSchema, { ...workspace, access_version: '2' }, true],
  [TeamWorkspaceSchema, { ...workspace, id: 'team' }, false],
  [TeamCommunitySchema, community, true],
  [TeamCommunitySchema, { ...community, vk_group_id: 0 }, false],
  [TeamCommunitySchema, { ...community, connection_status: 'lost' }, true],
  [TeamMemberSchema, member, true],
  [TeamMemberSchema, { ...member, email: null }, true],
  [TeamMemberSchema, { ...member, display_name: null }, false],
  [TeamInvitationSchema, invitation, true],
  [TeamInvitationSchema, { ...invitation, state: 'lost' }, true],
  [TeamAuditEventSchema, event, true],
  [TeamAuditEventSchema, { ...event, community_id: undefined }, false],
  [TeamOkReply, { ok: true }, true],
  [TeamOkReply, { ok: false }, false],
  [TeamOkReply, { ok: 'true' }, false],
])('%#: %j is accepted: %j', (schema, reply, accepted) => {
  expect(schema.safeParse(reply).success).toBe(accepted);
});
