import { useMutation, useQueryClient } from '@tanstack/react-query';
import { z } from 'zod';
import { api } from '@/core/api/api';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { toast } from '@/core/toast';
import { pluralize } from '@/ui/format/formatNumber';
import { variablesKey } from './variables';

const textOrNumber = z.union([z.string(), z.number()]);

const SensorSchema = z.object({
  id: textOrNumber,
  name: z.string().catch(''),
  type: textOrNumber.catch(''),
  value: textOrNumber.nullable().catch(null),
  unit: z.string().catch(''),
});
export type Sensor = z.output<typeof SensorSchema>;

/** Finds the sensors of Narodmon devices, without making variables of them. */
export const useDiscoverNarodmon = () =>
  useMutation({
    mutationFn: async (deviceIds: number[]) => {
      const { data } = await api.post('/variables/discover-narodmon', deviceIds, { _isRead: true });
      return validateListReply(data?.sensors, SensorSchema);
    },
    onSuccess({ length }) {
      if (length === 0) toast.error('Датчики не найдены');
      else toast.success(`Найдено: ${pluralize(length, 'датчик', 'датчика', 'датчиков')}`);
    },
  });

const SyncSchema = z.object({ ok: z.boolean(), message: z.string() });

/** The service makes a variable of each sensor of the saved devices, and updates those that it knows. */
export function useSyncNarodmon() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: async () =>
      validateReply((await api.post('/variables/sync-narodmon')).data, SyncSchema),
    onSuccess: ({ ok, message }) => toast[ok ? 'success' : 'error'](message),
    onSettled: () => client.invalidateQueries({ queryKey: variablesKey }),
    meta: { errorTitle: 'Ошибка синхронизации' },
  });
}
