import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validatePageReply } from '@/core/api/validateReply';
import { anyRecord } from '@/records/recordReader';
import type { Shortcut } from '@/records/shortcuts';

export const shortcutsKey = ['shortcuts'] as const;

/** The quick actions of the home screen. */
export function useShortcutsList() {
  return useQuery({
    queryKey: shortcutsKey,
    queryFn: async () => validatePageReply((await api.get('/shortcuts')).data, anyRecord<Shortcut>),
  });
}
