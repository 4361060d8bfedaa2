import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { verifyDeletion, verifyWrite } from '@/core/api/writeOutcome';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { toast } from '@/core/toast';
import { utcNow } from '@/records/idsAndTimes';
import { isObject, recordReader } from '@/records/recordReader';
import type { BuiltinVariable, Variable } from '@/records/variables';
import { fillVariables, hasVariables, toToken } from './fillVariables';

export const variablesKey = ['variables'] as const;

const readVariable = recordReader<Variable>(
  ({ id, name }) => typeof id === 'string' && id && name,
  {
    id: '',
    created_at: utcNow,
    updated_at: '',
    is_deleted: false,
    name: '',
    source: 'manual',
    source_config: (config) => (isObject(config) ? config : {}),
    value: '',
    unit: '',
    sensor_type: null,
    last_reading: null,
  },
);

const readBuiltin = recordReader<BuiltinVariable>(({ name }) => name, {
  name: '',
  label: '',
  value: '',
  source: () => 'audience',
});

const fetchVariables = async () =>
  validateListReply((await api.get('/variables')).data, readVariable);

const fetchBuiltin = async (group_id: string | null | undefined) =>
  validateListReply(
    (await api.get('/variables/builtin', { params: { group_id } })).data,
    readBuiltin,
  );

/** The user's own variables: typed by hand or read from sensors. */
export function useVariablesList(enabled = true) {
  const query = useQuery({
    queryKey: variablesKey,
    queryFn: fetchVariables,
    staleTime: LIST_FRESH_MS,
    enabled,
  });
  return { ...query, data: useOptimisticData(variablesKey, query.data) };
}

/** The figures of a community's audience, which the service counts. */
export const useBuiltinVariables = (groupId: string | null | undefined) =>
  useQuery({
    queryKey: ['variables-builtin', groupId ?? null],
    queryFn: () => fetchBuiltin(groupId),
    enabled: Boolean(groupId),
    staleTime: 60_000,
    meta: { silent: true },
  });

/**
 * The text with the latest values, for a post that the app sends to VK itself: only the service knows variables.
 * `withoutValue` names the tokens that readers would see.
 */
export async function fillWithLatest(text: string, groupId: string) {
  if (!hasVariables(text)) return { text, withoutValue: [] };
  const own = await fetchVariables();
  let filled = fillVariables(text, own);
  if (hasVariables(filled)) filled = fillVariables(filled, await fetchBuiltin(groupId));
  const withoutValue = own.map(({ name }) => toToken(name)).filter((each) => filled.includes(each));
  return { text: filled, withoutValue };
}

const fetchVariable = async (id: string) =>
  (await fetchVariables()).find((variable) => variable.id === id);

type Renaming = { id: string; name: string };

/** The request holds the whole variable, so it is fetched first: a sensor may have changed its value. */
async function rename({ id, name }: Renaming) {
  const all = await fetchVariables();
  const stored = all.find((variable) => variable.id === id);
  if (!stored) throw new Error('Этой переменной уже нет');
  // Both would have the same token, which stands for only one value.
  if (all.some((other) => other !== stored && other.name === name)) {
    throw new Error(`Переменная ${toToken(name)} уже есть. Выберите другое имя`);
  }
  const { source, source_config, value, unit, sensor_type } = stored;
  const body = { name, source, source_config, value, unit, sensor_type };
  const findRenamed = async () => {
    const found = await fetchVariable(id);
    return found?.name === name ? found : undefined;
  };
  return verifyWrite(
    api.put(`/variables/${id}`, body).then(({ data }) => validateReply(data, readVariable)),
    findRenamed,
  );
}

export function useUpdateVariable() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (renaming: Renaming) =>
      optimisticWrite(
        client,
        variablesKey,
        changeItem<Variable>(renaming.id, { name: renaming.name }),
        () => rename(renaming),
      ),
    onSuccess: () => toast.success('Имя обновлено'),
    meta: { callerTellsError: true },
  });
}

export function useDeleteVariable() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (id: string) =>
      optimisticWrite(client, variablesKey, removeItem(id), () =>
        verifyDeletion(api.delete(`/variables/${id}`), async () => !(await fetchVariable(id))),
      ),
    onSuccess: () => toast.success('Переменная удалена'),
    meta: { errorTitle: 'Переменная не удалена' },
  });
}
