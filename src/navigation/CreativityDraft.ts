/** What any screen can hand to the composer to start a post from. */
export type CreativityDraft = {
  /** Names a draft whose pictures already wait on the device to be uploaded. */
  id?: string;
  text: string;
  /** Addresses of photos. */
  attachments?: string[];
  videoAttachments?: { url: string; title: string; vk_ref: string }[];
  sourceUrl?: string;
  authorName?: string;
  scheduleEnabled?: boolean;
  scheduledAt?: string;
  /** Called once the composer has opened with it: the user may prefer to go on with what stands there. */
  onTaken?: () => void;
};
