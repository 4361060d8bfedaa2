import type { QueryClient } from '@tanstack/react-query';
import type { UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { StoryPublication } from '@/garage/data/writes/usePublishStory';
import type { StoryErrorActions } from '@/post/story/storyErrors';
import type { GarageItem } from '@/records/posts/garage';
import type { Post, PostCreate } from '@/records/posts/posts';
import type { GroupEntry } from '@/records/settings/settings';
import type { CreativityDraftBackup } from '../recovery/draftBackups';
import type { ComposerDraft } from './composerDraft';

/** What is kept on the device, and what ends with the app. The next draft gets a new id. */
export type ComposerState = Omit<CreativityDraftBackup, keyof ComposerDraft | 'text' | 'moment'> & {
  draft: ComposerDraft;
  commentMedia: UnfinishedMedia;
  community: string | null;
  /** The URLs of the photos that went out as stories: by themselves they are no unsaved work any more. */
  publishedPhotos?: readonly string[];
  isUploading: boolean;
  /** Only one runs at a time. "checking": the outcome of an earlier request is being checked. */
  task: 'saving' | 'checking' | null;
};

export type Target = Pick<GroupEntry, 'group_id' | 'display_name'> &
  Partial<Pick<GroupEntry, 'story_link_supported'>>;

/** What the composer needs from the screen around it. Read at each use, because it changes. */
export type ComposerHost = {
  scope: GarageScope;
  /** Without this right, posts are saved for somebody else to publish. */
  canPublish: boolean;
  /** Publish a draft at once, instead of saving it first. */
  canPublishDrafts: boolean;
  adsAllowed: boolean;
  /** False for an editor who works only for teams. */
  hasOwnGroups: boolean;
  /** False until the rights in a team's garage are known: then the service decides. */
  areRightsKnown: boolean;
  groups: readonly Target[];
  activeGroupId: string | null;
  setActiveGroupId: (id: string) => void;
  /** Whether the app shows another community by now. */
  isElsewhere: (groupId: string) => boolean;
  ordEnabled: boolean;
  sourceTemplate?: string;
  vkSourceTemplate?: string;
  api: Pick<
    GarageApi,
    'list' | 'getFresh' | 'scheduleValidate' | 'schedule' | 'create' | 'patch' | 'sendNow'
  >;
  cache: QueryClient;
  createPost: (body: PostCreate) => Promise<Post>;
  publishStory: (publication: StoryPublication) => Promise<{ ok: boolean }>;
  storyErrorActions: StoryErrorActions;
  /** Asks when uploads have failed; false when the user wants to stay. */
  confirmMedia: () => Promise<boolean>;
  onBack: () => void;
  showGarage: () => void;
  /** Shows the stored post in an editor of its own, in place of the composer. */
  onCreated: (id: string, item?: GarageItem) => void;
};
