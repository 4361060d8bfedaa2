import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';
import { api } from '@/core/api/api';
import { confirmUnchanged } from '@/core/api/confirmUnchanged';
import {
  type CreateConfig,
  createIdempotently,
  getTemporaryId,
  type NewRecord,
} from '@/core/api/createIdempotently';
import { validatePageReply, validateReply } from '@/core/api/validateReply';
import { clientErrorStatus, runRepeatable, verifyWrite } from '@/core/api/writeOutcome';
import { changeItem, putItem, removeItem } from '@/core/cache/listChanges';
import { LIST_FRESH_MS } from '@/core/cache/listFreshness';
import { optimisticWrite, useOptimisticData } from '@/core/cache/optimisticWrite';
import { tellError } from '@/core/errors/tellError';
import { isDeepEqual } from '@/core/isDeepEqual';
import { toast } from '@/core/toast';
import { copyTextOfDeletedRecord } from '@/drafts/copyTextOfDeletedRecord';
import type { Page } from '@/records/base';
import { utcNow } from '@/records/idsAndTimes';
import type { PostAttachment } from '@/records/posts/postFields';
import type { Template } from '@/records/posts/templates';
import { hasId, objects, recordReader } from '@/records/recordReader';
import { deleteRecord } from '@/ui/deleteRecord';
import { showConfirm } from '@/ui/showConfirm';

export type TemplateFields = Pick<Template, 'title' | 'text' | 'attachments'>;

const templatesKey = ['templates'] as const;

const readTemplate = recordReader<Template>(hasId, {
  id: '',
  created_at: '',
  updated_at: '',
  is_deleted: false,
  title: '',
  text: '',
  attachments: objects<PostAttachment>(),
});

async function fetchTemplates(): Promise<Page<Template>> {
  const { data } = await api.get('/templates', { params: { limit: 200, offset: 0 } });
  return validatePageReply(data, readTemplate);
}

/** The account's templates, with optimistic updates. */
export function useTemplatesList(enabled = true) {
  const query = useQuery({
    queryKey: templatesKey,
    queryFn: fetchTemplates,
    staleTime: LIST_FRESH_MS,
    enabled,
  });
  const data = useOptimisticData(templatesKey, query.data);
  return { ...query, data, templates: data?.items ?? [], total: data?.total ?? 0 };
}

/** The service may add fields to an attachment. */
const isStoredAs = (stored: PostAttachment | undefined, sent: PostAttachment) =>
  Object.entries(sent).every(([key, value]) =>
    isDeepEqual(value ?? null, (stored as Record<string, unknown> | undefined)?.[key] ?? null),
  );

const matches =
  ({ attachments, ...texts }: Partial<TemplateFields>) =>
  (template: Template) =>
    isDeepEqual({ ...template, ...texts }, template) &&
    (!attachments ||
      (attachments.length === template.attachments.length &&
        attachments.every((sent, index) => isStoredAs(template.attachments[index], sent))));

const findStored = async (id: string, fields: Partial<TemplateFields>) =>
  (await fetchTemplates()).items.find(
    (template) => template.id === id && matches(fields)(template),
  );

/**
 * A mutation that shows its outcome in a toast, also after its screen has closed. `written` returns the text to
 * copy to the clipboard if the template was deleted meanwhile.
 */
function useMutationWithToasts<Input>(
  /** Such as "создан". */
  done: string,
  mutationFn: (input: Input) => Promise<unknown>,
  written?: (input: Input) => string | undefined,
) {
  return useMutation({
    mutationFn,
    meta: { silent: true },
    onSuccess: () => toast.success(`Шаблон ${done}`),
    onError(error, input) {
      if (written && clientErrorStatus(error) === 404) {
        void copyTextOfDeletedRecord('Шаблон удалили', written(input), 'новый шаблон');
      } else tellError(error, `Шаблон не ${done}`);
    },
  });
}

const readReply = ({ data }: { data: unknown }) => validateReply(data, readTemplate);

export const templateCreateConfig: CreateConfig<TemplateFields, Template> = {
  listKey: templatesKey,
  load: async () => (await fetchTemplates()).items,
  isCreatedFrom: (template, fields) => matches(fields)(template),
  isOtherRecord: ({ title, text }, sent) => title !== sent.title && text !== sent.text,
  create: async (fields) => readReply(await api.post('/templates', fields)),
  change: async (id, fields) => readReply(await api.patch(`/templates/${id}`, fields)),
};

export function useCreateTemplate() {
  const client = useQueryClient();
  return useMutationWithToasts('создан', (template: NewRecord<TemplateFields>) => {
    const now = utcNow();
    const times = { created_at: now, updated_at: now, is_deleted: false };
    const shown = { id: getTemporaryId(template.attempts), ...times, ...template.body };
    return optimisticWrite(client, templatesKey, putItem(shown), () =>
      createIdempotently(template, templateCreateConfig),
    );
  });
}

type TemplateChange = {
  id: string;
  patch: Partial<TemplateFields>;
  /** The template as the user began to edit it. */
  seen: TemplateFields;
};

const REPLACE = {
  title: 'Шаблон уже изменили',
  message: 'Его изменили на другом устройстве, пока вы правили. Заменить вашим вариантом?',
  yes: 'Заменить',
  isDestructive: true,
};

/** Whether each field that a save changes is as in one of the `known` versions. */
const isKnown = (
  template: Template,
  patch: Partial<TemplateFields>,
  known: readonly Partial<TemplateFields>[],
) =>
  (Object.keys(patch) as (keyof TemplateFields)[]).every((name) =>
    known.some((version) => name in version && matches({ [name]: version[name] })(template)),
  );

export function useUpdateTemplate() {
  const client = useQueryClient();
  /** What the user has sent, perhaps without a reply, and what he has agreed to replace: no news when he tries again. */
  const known = useRef<Partial<TemplateFields>[]>([]);
  return useMutationWithToasts(
    'обновлён',
    ({ id, patch, seen }: TemplateChange) =>
      optimisticWrite(client, templatesKey, changeItem<Template>(id, patch), () =>
        runRepeatable(id, async () => {
          const replaced = await confirmUnchanged(
            () => findStored(id, {}),
            (now) => !now || isKnown(now, patch, [patch, seen, ...known.current]),
            () => showConfirm(REPLACE),
          );
          known.current.push(patch, replaced ?? {});
          return verifyWrite<unknown>(api.patch(`/templates/${id}`, patch), () =>
            findStored(id, patch),
          );
        }),
      ),
    ({ patch }) => patch.text,
  );
}

export function useDeleteTemplate() {
  const client = useQueryClient();
  return useMutationWithToasts('удалён', ({ id, ...seen }: Template) => {
    const toContent = ({ title, text, attachments }: TemplateFields) => [title, text, attachments];
    return optimisticWrite(client, templatesKey, removeItem(id), () =>
      deleteRecord(`/templates/${id}`, 'Шаблон', toContent(seen), async () => {
        const stored = await findStored(id, {});
        return stored && toContent(stored);
      }),
    );
  });
}
