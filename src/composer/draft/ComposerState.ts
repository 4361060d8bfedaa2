import type { QueryClient } from '@tanstack/react-query';
import type { StoreApi } from 'zustand';
import type { DraftStore } from '@/drafts/draftStore';
import type { UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { StoryPublication } from '@/garage/data/writes/usePublishStory';
import type { StoryErrorActions } from '@/post/story/storyErrors';
import type { DraftText } from '@/post/textEditor/createDraftText';
import type { GarageItem } from '@/records/posts/garage';
import type { Post, PostCreate } from '@/records/posts/posts';
import type { GroupEntry } from '@/records/settings/settings';
import type { CreativityDraftBackup, OpenRequest } from '../recovery/draftBackups';
import type { ComposerDraft } from './composerDraft';

export type ComposerState = {
  /** The draft's own from its first letter; it ends with the save that the user asked for. */
  id: string;
  draft: ComposerDraft;
  /** What of the attachments is still to be uploaded or typed to its end. */
  media: UnfinishedMedia;
  /** The same of the community's own first comment. */
  commentMedia: UnfinishedMedia;
  /** The community chosen for this post; without one it goes to the account's active community. */
  targetGroup: string | null;
  /** The community that the post was last written for: polls and goods in it were made there. */
  community: string | null;
  /** The request that is to make the post, until its outcome is known. */
  request?: OpenRequest;
  handed?: CreativityDraftBackup['handed'];
  isUploading: boolean;
  /** Saving and sending, or learning what has become of a request: one at a time. */
  task: 'saving' | 'checking' | null;
};

export type Target = Pick<GroupEntry, 'group_id' | 'display_name'>;

/** What the screen around the composer offers; read anew at each step. */
export type ComposerHost = {
  scope: GarageScope;
  /** Without the right to publish, posts wait for somebody who has it. */
  canPublish: boolean;
  groups: readonly Target[];
  activeGroupId: string | null;
  setActiveGroupId: (id: string) => void;
  ordEnabled: boolean;
  api: Pick<
    GarageApi,
    'list' | 'getFresh' | 'scheduleValidate' | 'schedule' | 'create' | 'patch' | 'sendNow'
  >;
  cache: QueryClient;
  createPost: (body: PostCreate) => Promise<Post>;
  publishStory: (publication: StoryPublication) => Promise<{ ok: boolean }>;
  storyWays: StoryErrorActions;
  /** Asks when uploads have failed; false when the user wants to stay. */
  confirmMedia: () => Promise<boolean>;
  onBack: () => void;
  showGarage: () => void;
  /** Shows the stored post in an editor of its own, in place of the composer. */
  onCreated: (id: string, item?: GarageItem) => void;
};

/** What saving has to do with, of the composer that holds the draft. */
export type OpenDraft = {
  store: StoreApi<ComposerState>;
  text: DraftText;
  place: DraftStore;
  /** Brings the device's copy of the draft up to date. */
  flush: () => Promise<void>;
  host: () => ComposerHost;
  target: () => Target | null;
  isOpen: () => boolean;
  startAfresh: () => void;
};
