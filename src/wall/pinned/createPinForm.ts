import { createStore } from 'zustand/vanilla';
import { isSame } from '@/core/isSame';
import type { MediaKeeping, UnfinishedMedia } from '@/post/media/unfinishedMedia';
import { createWorkKeeper } from '@/post/unsaved/createWorkKeeper';
import type { UnsavedWork, WorkPlace } from '@/post/unsaved/unsavedWork';
import type { PostAttachment } from '@/records/posts/postFields';

export type PinFields = {
  text: string;
  attachments: PostAttachment[];
  isClosed: boolean;
  isSigned: boolean;
  hasSource: boolean;
  source: string;
};

/** A publication whose post is not known to be pinned yet. */
export type PinAttempt = {
  requestId: string;
  fields: PinFields;
  /** The posts that it takes the place of. */
  olds: number[];
};

export type PinWork = UnsavedWork & { fields: PinFields; attempt?: PinAttempt };

export type PinForm = ReturnType<typeof createPinForm>;

/** What is being written for a community's pin. The device keeps it until it is pinned or given up. */
export function createPinForm(
  groupId: string,
  loaded: PinFields,
  place: WorkPlace,
  kept: PinWork | undefined,
) {
  let start = loaded;
  let attempt = kept?.attempt;
  let media: UnfinishedMedia = kept?.media ?? { uploads: [] };
  let isOver = false;
  const store = createStore<PinFields>(() => ({ ...loaded, ...kept?.fields }));

  const isChanged = () =>
    !isSame(store.getState(), start) || media.uploads.length > 0 || Boolean(media.address);

  const keeper = createWorkKeeper(place, (): PinWork | undefined =>
    attempt || (!isOver && isChanged())
      ? { id: groupId, media, fields: store.getState(), attempt }
      : undefined,
  );
  if (kept) keeper.restored(kept);
  store.subscribe(keeper.touch);

  const keeping: MediaKeeping = {
    read: () => media,
    keep(next) {
      media = next;
      keeper.touch();
    },
    secure: keeper.write,
  };

  return {
    store,
    isChanged,
    media: keeping,
    secure: keeper.write,
    giveUp: keeper.giveUp,
    getAttempt: () => attempt,
    /** On the device before it returns: the app may end at any moment after. */
    setAttempt(next: PinAttempt | undefined) {
      attempt = next;
      return keeper.write();
    },
    /** The wall shows these now. */
    settle(fields: PinFields) {
      start = fields;
      return keeper.write();
    },
    close() {
      isOver ||= keeper.hasGivenUp();
      void keeper.write();
    },
  };
}
