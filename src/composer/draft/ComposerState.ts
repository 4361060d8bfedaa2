import type { QueryClient } from '@tanstack/react-query';
import type { GarageApi } from '@/garage/data/GarageApi';
import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { GarageItem } from '@/records/garage';
import type { Post, PostCreate } from '@/records/posts';
import type { GroupEntry } from '@/records/settings';
import type { ComposerDraft } from './composerDraft';
import type { OpenRequest } from './draftBackups';
import type { SavedItem } from './saveRules';

export type Conflict = { title: string; revision?: number; closeAfterSave: boolean };

export type ComposerState = {
  draft: ComposerDraft;
  draftId: string;
  /** The draft's own community; without one it goes to the account's active community. */
  targetGroup: string | null;
  saved: SavedItem | null;
  scheduleCreated: boolean;
  openRequest?: OpenRequest;
  isUploading: boolean;
  /** Saving and sending, reading the saved item, settling a conflict: one at a time. */
  task: 'saving' | 'loading' | 'settling' | null;
  loadingError: string | null;
  conflict: Conflict | null;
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
  api: Pick<GarageApi, 'list' | 'getFresh' | 'scheduleValidate' | 'schedule' | 'create' | 'patch'>;
  cache: QueryClient;
  createPost: (body: PostCreate) => Promise<Post>;
  /** Asks when uploads have failed; false when the user wants to stay. */
  confirmMedia: () => Promise<boolean>;
  /** None for a composer that is always there: it starts afresh instead. */
  onBack?: () => void;
  showGarage: () => void;
  /** Shows the saved item in an editor of its own, in place of the composer. */
  onCreated: (id: string, item?: GarageItem) => void;
};
