import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { ActiveGroupSaver } from './ActiveGroupSaver';

/** The way of the active community to the service, for as long as the calling component lives. */
export function useActiveGroupPersistence(
  serverActiveId: string | null,
  applyLocal: (id: string | null) => void,
): ActiveGroupSaver {
  const queryClient = useQueryClient();
  const [saver] = useState(() => new ActiveGroupSaver(queryClient, serverActiveId, applyLocal));
  useEffect(() => saver.mount(), [saver]);
  return saver;
}
