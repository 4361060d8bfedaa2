import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { arrivedPage } from '@/core/service/arrivals';
import type { Shortcut } from '@/records/notes';
import { anyRecord } from '@/records/recordReader';

export const shortcutsKey = ['shortcuts'] as const;

/** The quick actions of the home screen. */
export function useShortcutsList() {
  return useQuery({
    queryKey: shortcutsKey,
    queryFn: async () => arrivedPage((await api.get('/shortcuts')).data, anyRecord<Shortcut>),
  });
}
