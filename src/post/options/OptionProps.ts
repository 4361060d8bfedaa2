import type { GarageUpdate } from '@/records/posts/garage';
import type { SharedWatermark } from '@/records/posts/sharedGarage';

/** The settings and rights that the options depend on. */
export type OptionsEnv = {
  canPublish: boolean;
  canReplacePrevious: boolean;
  watermark: SharedWatermark;
  groupName?: string;
};

export type OptionProps = {
  /** A stored post or a draft; both have the fields of the record. */
  post: GarageUpdate;
  env: OptionsEnv;
  /** Saves a stored post at once. */
  onChange: (change: GarageUpdate) => void;
  /** For a text that is being typed: a stored post is saved by `onBlur`. */
  onType: (change: GarageUpdate) => void;
  onBlur?: () => void;
};
