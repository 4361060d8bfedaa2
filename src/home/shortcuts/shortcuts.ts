import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import {
  type CreateConfig,
  createIdempotently,
  type NewRecord,
} from '@/core/api/createIdempotently';
import { validateListReply, validateReply } from '@/core/api/validateReply';
import {
  clientErrorStatus,
  runRepeatable,
  verifyDeletion,
  verifyWrite,
} from '@/core/api/writeOutcome';
import { changeItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { changeCached } from '@/core/cache/refetchOutdated';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { runInAccountQueue } from '@/core/session/runInAccountQueue';
import { toast } from '@/core/toast';
import { accountDraftStore, deleteDraft } from '@/drafts/draftStore';
import type { Page } from '@/records/base';
import { utcNow } from '@/records/idsAndTimes';
import { recordReader } from '@/records/recordReader';
import type { Shortcut, ShortcutUpdate } from '@/records/shortcuts';
import { deleteRecord } from '@/ui/deleteRecord';
import { describeType, findType } from './shortcutTypes';

export const MAX_SHORTCUTS = 5;

export const shortcutsKey = ['shortcuts'] as const;

/** New names of renamed types. */
const RENAMED: Partial<Record<string, string>> = { open_creativity: 'create_post' };

/** One without a name is called like its type. */
const normalizeShortcut = (shortcut: Shortcut): Shortcut => {
  const shortcut_type = RENAMED[shortcut.shortcut_type] ?? shortcut.shortcut_type;
  const label = shortcut.label || (findType(shortcut_type)?.label ?? describeType(shortcut_type));
  return { ...shortcut, shortcut_type, label };
};

// Without a type nobody could tell what it does.
const isShortcut = ({ id, shortcut_type: type }: Partial<Shortcut>) =>
  [id, type].every((text) => typeof text === 'string' && text !== '');

const readFields = recordReader<Shortcut>(isShortcut, {
  id: '',
  created_at: utcNow,
  updated_at: utcNow,
  is_deleted: false,
  shortcut_type: '',
  label: '',
  params: (params) =>
    params !== null && typeof params === 'object' ? (params as Shortcut['params']) : {},
  sort_order: 0,
});

const readShortcut = (arrived: unknown) => {
  const shortcut = readFields(arrived);
  return shortcut && normalizeShortcut(shortcut);
};

async function loadShortcuts(): Promise<Page<Shortcut>> {
  const { data } = await api.get('/shortcuts');
  const items = validateListReply(data?.items, readShortcut);
  // Only those on the screen: a hidden one can't be deleted to make room.
  return { ...data, items, total: items.length };
}

/** A parameter of the shortcut's type as a text, empty when it has none. */
export function readParam({ params }: Pick<Shortcut, 'params'>, name: string): string {
  const value = params[name];
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}

const byPlace = (shortcuts: readonly Shortcut[]) =>
  [...shortcuts].sort((a, b) => a.sort_order - b.sort_order);

/** The quick actions of the home screen; `shortcuts` in their order there. */
export function useShortcutsList() {
  const query = useQuery({
    queryKey: shortcutsKey,
    queryFn: loadShortcuts,
    staleTime: LIST_FRESH_MS,
    refetchOnWindowFocus: false,
  });
  const data = useOptimisticData(shortcutsKey, query.data);
  return { ...query, data, shortcuts: byPlace(data?.items ?? []), total: data?.total ?? 0 };
}

export type ShortcutBody = Pick<Shortcut, 'shortcut_type' | 'label' | 'params' | 'sort_order'>;

/** What the user has chosen; names and texts that were copied beside it may be newer by the next try. */
const CHOICES = ['url', 'parser_id', 'template_id', 'group_id'];

const read = ({ data }: { data: unknown }) => validateReply(data, readShortcut);

const deleteShortcut = (id: string) =>
  verifyDeletion(
    api.delete(`/shortcuts/${id}`),
    async () => !(await loadShortcuts()).items.some((each) => each.id === id),
  );

const createShortcut = async (body: ShortcutBody) => read(await api.post('/shortcuts', body));

export const shortcutCreateConfig: CreateConfig<ShortcutBody, Shortcut> = {
  listKey: shortcutsKey,
  load: async () => (await loadShortcuts()).items,
  isCreatedFrom: (shortcut, body) =>
    shortcut.shortcut_type === body.shortcut_type &&
    shortcut.label === body.label &&
    CHOICES.every((name) => readParam(shortcut, name) === readParam(body, name)),
  isOtherRecord: (body, sent) => body.shortcut_type !== sent.shortcut_type,
  create: createShortcut,
  async change(id, body) {
    const { shortcut_type, label, params } = body;
    const { items } = await loadShortcuts();
    if (items.some((each) => each.id === id && each.shortcut_type === shortcut_type)) {
      return read(await api.patch(`/shortcuts/${id}`, { label, params }));
    }
    // The service can't change a shortcut's type, so the one from the lost reply is replaced.
    await deleteShortcut(id);
    return createShortcut(body);
  },
};

export function useCreateShortcut() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (shortcut: NewRecord<ShortcutBody>) =>
      createIdempotently(shortcut, shortcutCreateConfig),
    meta: { silent: true },
    onSuccess(made) {
      toast.success('Ярлык создан');
      changeCached<Page<Shortcut>>(client, shortcutsKey, (page) => {
        const others = page.items.filter(({ id }) => id !== made.id);
        return { items: [...others, made], total: others.length + 1 };
      });
    },
    onError: (error) => tellError(error, 'Ярлык не создан'),
    onSettled: () => void client.invalidateQueries({ queryKey: shortcutsKey }),
  });
}

type ShortcutPatch = Pick<ShortcutUpdate, 'label' | 'params'>;
type ShortcutChange = {
  shortcut: Shortcut;
  /** Applies the user's changes to the shortcut as it is by now. */
  toPatch: (stored: Shortcut) => ShortcutPatch;
};

export function useUpdateShortcut() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: ({ shortcut, toPatch }: ShortcutChange) =>
      runRepeatable(shortcut.id, async () => {
        const { id } = shortcut;
        const { items } = await loadShortcuts();
        const patch = toPatch(items.find((each) => each.id === id) ?? shortcut);
        const isStored = (shortcut: Shortcut) =>
          shortcut.id === id && isDeepEqual({ ...shortcut, ...patch }, shortcut);
        return optimisticWrite(
          client,
          shortcutsKey,
          changeItem<Shortcut>(id, { ...patch, updated_at: utcNow() }),
          () =>
            verifyWrite<unknown>(api.patch(`/shortcuts/${id}`, patch), async () =>
              (await loadShortcuts()).items.find(isStored),
            ),
        );
      }),
    meta: { silent: true },
    onSuccess: () => toast.success('Ярлык обновлён'),
    onError: (error) =>
      clientErrorStatus(error) === 404
        ? toast.error('Ярлык удалили на другом устройстве')
        : tellError(error, 'Ярлык не обновлён'),
  });
}

/** Writes of the whole row go out one after another: an order names every shortcut that there is. */
const writeRow = <Reply>(
  client: QueryClient,
  change: (page: Page<Shortcut>) => Page<Shortcut>,
  write: () => Promise<Reply>,
) => optimisticWrite(client, shortcutsKey, change, () => runInAccountQueue('shortcuts', write));

const toContent = ({ label, params }: Pick<Shortcut, 'label' | 'params'>) => [label, params];

export function useDeleteShortcut() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: ({ id, ...seen }: Shortcut) =>
      writeRow(client, removeItem(id), () =>
        deleteRecord(`/shortcuts/${id}`, 'Ярлык', toContent(seen), async () => {
          const found = (await loadShortcuts()).items.find((each) => each.id === id);
          return found && toContent(found);
        }),
      ),
    meta: { silent: true },
    onSuccess(_reply, { id }) {
      toast.success('Ярлык удалён');
      void deleteDraft(accountDraftStore('shortcut'), id);
    },
    onError: (error) => tellError(error, 'Ярлык не удалён'),
  });
}

type Place = Pick<Shortcut, 'id' | 'sort_order'>;

/** Places the named shortcuts; the others keep theirs. */
const inOrder = (places: readonly Place[]) => (page: Page<Shortcut>) => ({
  ...page,
  items: byPlace(
    page.items.map((shortcut) => ({
      ...shortcut,
      ...places.find(({ id }) => id === shortcut.id),
    })),
  ),
});

export function useReorderShortcuts() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (places: Place[]) =>
      writeRow(client, inOrder(places), () =>
        verifyWrite<unknown>(api.put('/shortcuts/reorder', { items: places }), async () => {
          const page = await loadShortcuts();
          return (
            isDeepEqual(inOrder(places)(page), { ...page, items: byPlace(page.items) }) || undefined
          );
        }),
      ),
    meta: { silent: true },
    onError: (error) => tellError(error, 'Порядок не сохранён'),
  });
}
