import { findCommunity } from '@/core/community/communityIds';
import { isAiConfigured } from '@/post/textEditor/isAiConfigured';
import type { GarageItem } from '@/records/posts/garage';
import type { SharedGarageProfile, SharedWatermark } from '@/records/posts/sharedGarage';
import type { AICustomButton, GroupEntry, Settings } from '@/records/settings/settings';
import { editorRights, type GarageRights, garageItemEditable, ownerRights } from './garageRights';
import type { SharedScope } from './garageScope';

/** The settings and rights that apply in a garage. Screens ask these, never whose garage it is. */
export type GarageEnv = GarageRights & {
  /** Whether the post may be changed or deleted. */
  canEdit: (item: GarageItem | undefined) => boolean;
  watermark: SharedWatermark;
  trashEnabled: boolean;
  photoLayout: string;
  storyLinkSupported: boolean | null;
  adsAllowed: boolean;
  ordEnabled: boolean;
  sourceTemplate?: string;
  vkSourceTemplate?: string;
  groupName?: string;
  /** Only in a team's garage. */
  teamName?: string;
  aiAvailable: boolean;
  /** The user's own, in a team's garage too. */
  aiCustomButtons?: AICustomButton[];
  showLastPostIndicator: boolean;
  /** Minutes; 0 switches the refresh off. */
  autoRefreshMin: number;
  groupId: string | null;
  canPublish: boolean;
  configured: boolean;
  profileLoaded: boolean;
  connectionStatus: SharedGarageProfile['connection_status'];
  groups: GroupEntry[];
  activeGroup: GroupEntry | null;
  groupFor: (groupId: string | null | undefined) => GroupEntry | undefined;
};

const NO_GROUPS: GroupEntry[] = [];
const HALF_A_MINUTE = 0.5;

export function personalGarageEnv(
  settings: Settings | undefined,
  activeGroupId: string | null,
  groups: GroupEntry[],
  chosenGroupId?: string | null,
): GarageEnv {
  const groupFor = (id: string | null | undefined) => findCommunity(groups, id);
  const wantedId = chosenGroupId ?? activeGroupId;
  const group = findCommunity(settings?.groups, wantedId);
  return {
    ...ownerRights,
    canEdit: () => true,
    watermark: {
      enabled: group?.watermark_enabled ?? false,
      text: group?.watermark_text ?? null,
      bg_color: group?.watermark_bg_color ?? '#000000',
      text_color: group?.watermark_text_color ?? '#FFFFFF',
    },
    trashEnabled: settings?.trash_enabled !== false,
    photoLayout: settings?.vk_photo_layout || 'grid',
    storyLinkSupported: group?.story_link_supported ?? null,
    adsAllowed: true,
    ordEnabled: settings?.ord_enabled === true,
    sourceTemplate: settings?.source_template,
    vkSourceTemplate: settings?.vk_source_template,
    groupName: group?.display_name,
    aiAvailable: isAiConfigured(settings),
    aiCustomButtons: settings?.ai_custom_buttons,
    showLastPostIndicator: settings?.show_last_post_indicator === true,
    autoRefreshMin: settings?.vk_auto_refresh_interval ?? 5,
    groupId: group?.group_id ?? wantedId,
    canPublish: true,
    configured: true,
    profileLoaded: true,
    connectionStatus: 'connected',
    groups,
    activeGroup: groupFor(activeGroupId) ?? null,
    groupFor,
  };
}

/**
 * The AI fields are the editor's own: the owner's keys are not lent. `areAdsRefused`: the service has refused an ad
 * since the profile was loaded.
 */
export function sharedGarageEnv(
  scope: SharedScope,
  profile: SharedGarageProfile | undefined,
  settings: Settings | undefined,
  areAdsRefused = false,
): GarageEnv {
  const adsAllowed = !areAdsRefused && (profile?.ads_allowed ?? scope.adsAllowed);
  const canPublish = profile?.can_publish === true;
  return {
    ...editorRights,
    canEdit: (item) =>
      item !== undefined && garageItemEditable(scope, item, adsAllowed, canPublish),
    watermark: profile?.watermark ?? {
      enabled: false,
      text: null,
      bg_color: '#000000',
      text_color: '#FFFFFF',
    },
    trashEnabled: true,
    photoLayout: profile?.photo_layout || 'grid',
    storyLinkSupported: profile?.story_link_supported ?? null,
    adsAllowed,
    ordEnabled: !areAdsRefused && profile?.ord_enabled === true,
    sourceTemplate: profile?.source_template,
    vkSourceTemplate: profile?.vk_source_template,
    groupName: profile?.group_name || scope.name,
    teamName: scope.teamName,
    aiAvailable: isAiConfigured(settings),
    aiCustomButtons: settings?.ai_custom_buttons,
    showLastPostIndicator: false,
    autoRefreshMin: HALF_A_MINUTE,
    groupId: `-${scope.vkGroupId}`,
    canPublish,
    configured: profile?.configured === true,
    profileLoaded: profile !== undefined,
    connectionStatus: profile?.connection_status ?? 'login_required',
    groups: NO_GROUPS,
    activeGroup: null,
    groupFor: () => undefined,
  };
}
