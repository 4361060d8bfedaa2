import { useStore } from 'zustand';
import { GarageConflictSheet } from '@/editor/GarageConflictSheet';
import type { GarageDetailProps } from './GarageDetailProps';
import { GarageDetail } from './screen/GarageDetail';
import { useEditSession } from './useEditSession';

/** The editor of a post of the garage, whoever else changes that post meanwhile. */
export function GarageDetailSession(props: GarageDetailProps) {
  const session = useEditSession(props.item);
  const { edit, isResolvingConflict, version } = useStore(session.store);
  return (
    <>
      <GarageDetail key={version} {...props} session={session} />
      <GarageConflictSheet
        title={edit.conflict?.title ?? null}
        busy={isResolvingConflict}
        onKeep={() => void session.keepOwn()}
        onView={() => void session.viewNewer()}
        onCancel={session.cancelConflict}
      />
    </>
  );
}
