import { recordReader, texts } from '@/records/recordReader';

// VK sends ids as numbers or as texts.
const idText = (value: unknown) =>
  typeof value === 'number' || typeof value === 'string' ? String(value) : '';

export type VkConnectStartReply = { connect_id: string; url: string };

export const readVkConnectStart = recordReader<VkConnectStartReply>(
  ({ connect_id, url }) => connect_id && url,
  { connect_id: idText, url: '' },
);

/** The state of a VK login; any `status` but "done" and "error" means that it is still running. */
export type VkConnectStatusReply = {
  status: string;
  /** The kind of failure. */
  error: string;
  name: string;
  photo_url: string;
  scopes: string[];
  groups_without_rights: string[];
};

export const readVkConnectStatus = recordReader<VkConnectStatusReply>(({ status }) => status, {
  status: '',
  error: '',
  name: '',
  photo_url: '',
  scopes: texts,
  groups_without_rights: texts,
});

/** A community in which the user may publish. */
export type VkEditorGroup = {
  id: number;
  name: string;
  photo_100: string;
  members_count: number;
  /** The community is connected to the account already. */
  connected: boolean;
  /** VK's own: 1 moderator, 2 editor, 3 administrator. */
  admin_level: number;
};

export const readVkEditorGroup = recordReader<VkEditorGroup>(({ id }) => Number(id) > 0, {
  id: Number,
  name: '',
  photo_100: '',
  members_count: 0,
  connected: false,
  admin_level: 0,
});

/** The result of checking an access key with VK. */
export type VkTokenVerifyReply = {
  ok: boolean;
  error: string;
  is_community: boolean;
  group_id: string;
  group_name: string;
  missing_required: string[];
  /** The key as it must be stored. */
  token: string;
};

export const readVkTokenVerify = recordReader<VkTokenVerifyReply>(
  ({ ok }) => typeof ok === 'boolean',
  {
    ok: false,
    error: '',
    is_community: false,
    group_id: idText,
    group_name: '',
    missing_required: texts,
    token: '',
  },
);
