import { recordReader, texts } from '@/records/recordReader';

// VK's ids come as numbers or texts.
const idText = (arrived: unknown) =>
  typeof arrived === 'number' || typeof arrived === 'string' ? String(arrived) : '';
const idTexts = (arrived: unknown) =>
  Array.isArray(arrived) ? arrived.map(idText).filter(Boolean) : [];

export type VkConnectStartReply = { connect_id: string; url: string };

export const readVkConnectStart = recordReader<VkConnectStartReply>(
  ({ connect_id, url }) => connect_id && url,
  { connect_id: idText, url: '' },
);

/** How a login at VK stands; any `status` but "done" and "error" means that it goes on. */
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
  groups_without_rights: idTexts,
});

/** A community that the connected page may edit. */
export type VkEditorGroup = {
  id: number;
  name: string;
  photo_100: string;
  members_count: number;
  /** The account publishes to it already. */
  connected: boolean;
  /** VK's own: 1 moderator, 2 editor, 3 administrator. */
  admin_level: number;
};

export const readVkEditorGroup = recordReader<VkEditorGroup>(({ id }) => typeof id === 'number', {
  id: 0,
  name: '',
  photo_100: '',
  members_count: 0,
  connected: false,
  admin_level: 0,
});

/** What VK says about an access key. */
export type VkTokenVerifyReply = {
  ok: boolean;
  error: string;
  is_community: boolean;
  group_id: string;
  group_name: string;
  missing_required: string[];
  /** The key in the form to store. */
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
