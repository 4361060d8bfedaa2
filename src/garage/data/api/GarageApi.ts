/*
 * Describes the one contract that a personal garage and a team's garage both fulfil, so that
 * screens can work with either. Media calls form a separate part, which both kinds build in the
 * same way. Where the two differ, the signatures leave room for it through optional arguments and
 * results that may be `undefined`; a team's garage answers the operations it lacks with a rejected
 * promise.
 */
import type { CommunityApi } from '@/post/media/CommunityApi';
import type { MediaApi } from '@/post/media/MediaApi';
import type { Neighbors } from '@/post/neighbors/neighborLines';
import type {
  GarageCreate,
  GarageItem,
  GarageUpdate,
  ScheduleRequest,
  ScheduleValidateRequest,
} from '@/records/posts/garage';
import type { Post, PostCreate } from '@/records/posts/posts';
import type { SharedGarageProfile } from '@/records/posts/sharedGarage';
import type {
  Story,
  StoryPreviewRequest,
  StoryPreviewResponse,
  StoryPublishResult,
  StoryUploadRequest,
  StoryViewer,
} from '@/records/posts/story';
import type { TrashItem } from '@/records/posts/trash';
import type { QueuedVkPost } from '@/records/posts/vkQueue';

export type GaragePage = { items: GarageItem[]; total: number };

/**
 * A team's garage refuses a batch that holds a bare id, because it needs a revision for each
 * entry. One's own accepts both forms.
 */
export type BatchEntry = string | { id: string; if_rev?: number };

/** One's own garage counts what went to the trash, a team's what was deleted. */
export type BatchResult = { trashed_count: number; deleted_count: number; skipped_ids: string[] };

export type SchedulePreview = { dates: string[]; count: number; error: string | null };

/**
 * Split from `GarageApi` so that uploads, polls, products and stories can be built apart and
 * spread into either garage.
 */
export type GarageMediaApi = MediaApi &
  CommunityApi & {
    storyPreview(body: StoryPreviewRequest): Promise<StoryPreviewResponse>;
    storyUpload(body: StoryUploadRequest): Promise<StoryPublishResult>;
    /**
     * A team's garage ignores `groupId`, since its path already names the community.
     */
    stories(groupId: string | null | undefined, days: number): Promise<Story[]>;
    storyViewers(storyId: string): Promise<StoryViewer[]>;
    deleteStory(storyId: string): Promise<unknown>;
  };

/** What every garage offers, one's own and a team's; a team's refuses what only the owner may do. */
export type GarageApi = GarageMediaApi & {
  /** Names the garage in query keys. */
  scopeKey: string;
  list(offset?: number, signal?: AbortSignal): Promise<GaragePage>;
  /**
   * One's own garage answers from the cached list without a request, so a post that is not loaded
   * there gives `undefined`. A team's asks the service.
   */
  get(id: string): Promise<GarageItem | undefined>;
  /**
   * Asks the service in both garages; use it where a cached copy may be too old.
   */
  getFresh(id: string): Promise<GarageItem>;
  /**
   * One's own garage needs `post` and creates two records, the post and its garage entry. A team's
   * sends one body, merged from `post` and `garage`, or the input itself when neither is given.
   */
  create(input: {
    post?: PostCreate;
    garage?: Partial<GarageCreate>;
    [key: string]: unknown;
  }): Promise<GarageItem>;
  add(body: GarageCreate): Promise<GarageItem>;
  createPost(body: PostCreate): Promise<Post>;
  /**
   * The revision is optional here, yet a team's garage rejects the call without it. One's own then
   * writes without a revision check.
   */
  patch(id: string, changes: GarageUpdate, revision?: number): Promise<GarageItem>;
  /**
   * `trashed` tells whether the post went to the trash and stays `undefined` if the service did
   * not say. A team's garage returns no object at all and refuses `hard`.
   */
  remove(id: string, revision?: number, hard?: boolean): Promise<{ trashed?: boolean } | undefined>;
  /**
   * Present in one's own garage only, so callers have to test for it first.
   */
  clearBotAnswers?(id: string): Promise<void>;
  purge(id: string): Promise<void>;
  batchRemove(entries: BatchEntry[], hard?: boolean): Promise<BatchResult>;
  sendNow(id: string, revision?: number): Promise<GarageItem>;
  retry(id: string, revision?: number): Promise<GarageItem>;
  validateTimer(body: {
    scheduled_at: string;
    exclude_item_id?: string;
  }): Promise<{ valid: boolean; warnings: string[] }>;
  scheduleValidate(body: ScheduleValidateRequest): Promise<SchedulePreview>;
  /**
   * `root` is the post the series grew from, read again after scheduling. It comes from a team's
   * garage, and may be absent even there.
   */
  schedule(
    body: ScheduleRequest,
    revision?: number,
  ): Promise<{ items: GarageItem[]; root?: GarageItem }>;
  neighbors(params: {
    datetime: string;
    group_id?: string;
    exclude_id?: string;
  }): Promise<Neighbors>;
  trash(): Promise<TrashItem[]>;
  restore(id: string): Promise<unknown>;
  postponed(): Promise<QueuedVkPost[]>;
  /**
   * `undefined` for one's own garage, which has no team rules to report.
   */
  profile(): Promise<SharedGarageProfile | undefined>;
};
