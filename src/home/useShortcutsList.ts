import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import { arrivedPage } from '@/core/service/arrivals';
import { anyRecord } from '@/records/recordReader';
import type { Shortcut } from '@/records/shortcuts';

export const shortcutsKey = ['shortcuts'] as const;

/** The quick actions of the home screen. */
export function useShortcutsList() {
  return useQuery({
    queryKey: shortcutsKey,
    queryFn: async () => arrivedPage((await api.get('/shortcuts')).data, anyRecord<Shortcut>),
  });
}
