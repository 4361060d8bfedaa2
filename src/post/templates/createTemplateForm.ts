import { createStore } from 'zustand/vanilla';
import { isSame } from '@/core/isSame';
import type { Template } from '@/records/notes';
import type { MediaKeeping, UnfinishedMedia } from '../media/unfinishedMedia';
import { createWorkKeeper } from '../unsaved/createWorkKeeper';
import type { UnsavedWork, WorkPlace } from '../unsaved/unsavedWork';
import type { Attempts, TemplateFields } from './templates';

export const NEW = 'new';

export type TemplateWork = UnsavedWork & { fields: TemplateFields; attempts: Attempts };

export type TemplateForm = ReturnType<typeof createTemplateForm>;

/** What is being written of one template. The device keeps it until it is saved or given up. */
export function createTemplateForm(
  template: Template | undefined,
  place: WorkPlace,
  kept: TemplateWork | undefined,
) {
  const id = template?.id ?? NEW;
  const { title = '', text = '', attachments = [] } = template ?? {};
  const start: TemplateFields = { title, text, attachments };
  const store = createStore<TemplateFields>(() => ({ ...start, ...kept?.fields }));
  const attempts: Attempts = { sent: [], known: [], ...kept?.attempts, isFromBefore: true };
  let media: UnfinishedMedia = kept?.media ?? { uploads: [] };
  let isOver = false;

  const isChanged = () =>
    !isSame(store.getState(), start) || media.uploads.length > 0 || Boolean(media.address);

  const keeper = createWorkKeeper(place, (): TemplateWork | undefined =>
    !isOver && isChanged() ? { id, media, fields: store.getState(), attempts } : undefined,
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
    start,
    attempts,
    isChanged,
    media: keeping,
    secure: keeper.write,
    giveUp: keeper.giveUp,
    /** The service has taken it. */
    end() {
      isOver = true;
    },
    close() {
      isOver ||= keeper.hasGivenUp();
      void keeper.write();
    },
  };
}
