import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import { verifyWrite } from '@/core/api/writeOutcome';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import { utcNow } from '@/records/idsAndTimes';
import { hasId, isObject, recordReader } from '@/records/recordReader';
import type { BuiltinVariable, Variable } from '@/records/variables';
import { deleteRecord } from '@/ui/deleteRecord';
import { showConfirm } from '@/ui/showConfirm';
import { fillVariables, findTokens, hasVariables, toToken } from './fillVariables';

export const variablesKey = ['variables'] as const;

const readVariable = recordReader<Variable>((variable) => hasId(variable) && variable.name, {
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
});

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
export async function fillWithLatest(text: string, groupId: string | null) {
  let filled = text;
  if (hasVariables(filled)) filled = fillVariables(filled, await fetchVariables());
  if (hasVariables(filled) && groupId) filled = fillVariables(filled, await fetchBuiltin(groupId));
  return { text: filled, withoutValue: findTokens(filled) };
}

/** Where a text goes out. In a team's garage the variables are those of its owner, which an editor can't see. */
type Place = { groupId: string | null; canUseVariables: boolean };

/**
 * Adds to the question before a text goes out at once which variables have no value, since readers would see their
 * names in braces. `comment` is the community's own first one under the post: there the service fills in none.
 */
export async function warnOfNoValue(
  question: string,
  text: string | null | undefined,
  place: Place,
  comment?: string | null,
): Promise<string> {
  const warning = hasVariables(text) && (await describeNoValue(text ?? '', place));
  const inComment = findTokens(comment ?? '');
  return [
    question,
    warning,
    inComment.length > 0 &&
      `В комментарии от сообщества значений не будет: читатели увидят ${list(inComment)}.`,
  ]
    .filter(Boolean)
    .join('\n\n');
}

/** On a slow line the press of a button must not seem lost. */
const LONGEST_WAIT_MS = 5000;

async function describeNoValue(text: string, place: Place) {
  const tooSlow = new Promise<never>((_, reject) => setTimeout(reject, LONGEST_WAIT_MS));
  try {
    return await Promise.race([findNoValue(text, place), tooSlow]);
  } catch {
    return `Не удалось проверить, есть ли значение у ${list(findTokens(text))}.`;
  }
}

async function findNoValue(text: string, { groupId, canUseVariables }: Place) {
  if (canUseVariables) return describeTokens((await fillWithLatest(text, groupId)).withoutValue);
  const own = (await fetchVariables()).map(({ name }) => toToken(name));
  const used = findTokens(text).filter((token) => own.includes(token));
  return (
    used.length > 0 &&
    `Здесь действуют переменные владельца команды, а не ваши. Если у него нет ${list(used)}, читатели так это и увидят.`
  );
}

const list = (tokens: readonly string[]) => `«${tokens.join('», «')}»`;

export const describeTokens = (withoutValue: readonly string[]) =>
  withoutValue.length > 0 && `Вместо значения читатели увидят ${list(withoutValue)}.`;

const fetchVariable = async (id: string) =>
  (await fetchVariables()).find((variable) => variable.id === id);

type Renaming = {
  id: string;
  name: string;
  /** The name that the user has seen. */
  before: string;
};

/** The request holds the whole variable, so it is fetched first: a sensor may have changed its value. */
async function rename({ id, name, before }: Renaming, groupId: string | null) {
  const find = (variables: readonly Variable[]) => variables.find((each) => each.id === id);
  const all = await confirmUnchanged(
    fetchVariables,
    (now) => [undefined, before, name].includes(find(now)?.name),
    (now) =>
      showConfirm({
        title: 'Переменную уже переименовали',
        message: `Теперь она ${toToken(find(now)?.name ?? '')}. Всё равно переименовать?`,
        yes: 'Переименовать',
      }),
  );
  const stored = find(all);
  if (!stored) throw new Error('Этой переменной уже нет');
  // Both would have the same token, which stands for only one value.
  const others = [
    ...all.filter((other) => other !== stored),
    ...(groupId ? await fetchBuiltin(groupId) : []),
  ];
  if (others.some((other) => other.name === name)) {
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
  const { activeGroupId } = useActiveGroup();
  return useMutation({
    mutationFn: (renaming: Renaming) =>
      optimisticWrite(
        client,
        variablesKey,
        changeItem<Variable>(renaming.id, { name: renaming.name }),
        () => rename(renaming, activeGroupId),
      ),
    onSuccess: () => toast.success('Имя обновлено'),
    meta: { callerTellsError: true },
  });
}

export function useDeleteVariable() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: ({ id, name }: Pick<Variable, 'id' | 'name'>) =>
      optimisticWrite(client, variablesKey, removeItem(id), () =>
        deleteRecord(
          `/variables/${id}`,
          'Переменную',
          name,
          async () => (await fetchVariable(id))?.name,
        ),
      ),
    onSuccess: () => toast.success('Переменная удалена'),
    meta: { errorTitle: 'Переменная не удалена' },
  });
}
