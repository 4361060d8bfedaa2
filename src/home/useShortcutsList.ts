import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/service/api';
import type { Shortcut } from '@/records/notes';

export const shortcutsKey = ['shortcuts'] as const;

/** The quick actions of the home screen. */
export function useShortcutsList() {
  return useQuery({
    queryKey: shortcutsKey,
    queryFn: async () => (await api.get<{ items: Shortcut[]; total: number }>('/shortcuts')).data,
  });
}
