import { useStore } from 'zustand';
import { GarageConflictSheet } from '@/post/fields/GarageConflictSheet';
import type { GarageItem, GarageUpdate } from '@/records/garage';
import { GarageDetail } from './screen/GarageDetail';
import { useEditSession } from './useEditSession';

export type GarageDetailProps = {
  /** The newest copy that the host has; another post needs another `key`. */
  item: GarageItem;
  onBack: () => void;
  onSave: (patch: GarageUpdate, rev: number) => Promise<GarageItem | undefined>;
  /** The revision comes in a team's garage only, as in the next two. */
  onSendNow: (id: string, rev?: number) => Promise<GarageItem | undefined>;
  onRetry: (id: string, rev?: number) => Promise<GarageItem | undefined>;
  /** The editor has asked where it has to. The host closes it, at once or when the post is deleted. */
  onDelete: (id: string, hard: boolean, rev?: number) => void | Promise<void>;
};

/** The editor of a post of the garage, whoever else changes that post meanwhile. */
export function GarageDetailSession(props: GarageDetailProps) {
  const session = useEditSession(props);
  const { edit, isSettling, version } = useStore(session.store);
  return (
    <>
      <GarageDetail key={version} {...props} session={session} />
      <GarageConflictSheet
        title={edit.conflict?.title ?? null}
        busy={isSettling}
        onKeep={() => void session.keepOwn()}
        onView={() => void session.viewNewer()}
        onCancel={session.cancelConflict}
      />
    </>
  );
}
