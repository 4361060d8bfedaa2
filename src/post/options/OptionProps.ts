import type { RefObject } from 'react';
import type { GarageItem, GarageUpdate } from '@/records/posts/garage';
import type { SharedWatermark } from '@/records/posts/sharedGarage';
import type { MediaEditorHandle } from '../media/MediaEditor';
import type { DraftText } from '../textEditor/createDraftText';

/** The settings and rights that the options depend on. */
export type OptionsEnv = {
  canPublish: boolean;
  /** False until the rights in a team's garage are known. */
  profileLoaded: boolean;
  canReplacePrevious: boolean;
  canSetUp: boolean;
  adsAllowed: boolean;
  ordEnabled: boolean;
  aiAvailable: boolean;
  watermark: SharedWatermark;
  groupName?: string;
  /** Only in a team's garage. */
  teamName?: string;
};

export type OptionProps = {
  /** A stored post or a draft; both have the fields of the record. */
  post: GarageUpdate & Partial<Pick<GarageItem, 'erid' | 'vk_post_id'>>;
  text: DraftText;
  env: OptionsEnv;
  /** Holds back a save until the AI has answered. */
  mediaEditor: RefObject<MediaEditorHandle | null>;
  /** Saves a stored post at once. */
  onChange: (change: GarageUpdate) => void;
  /** For a text that is being typed: a stored post is saved by `onBlur`. */
  onType: (change: GarageUpdate) => void;
  onBlur?: () => void;
  /** Only for a stored post: undefined when the change could not be saved. */
  onSave?: (change: GarageUpdate) => Promise<GarageItem | undefined>;
};
