import { type QueryClient, useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { addItem, changeItem, removeItem } from '@/core/cache/listChanges';
import { useWithWrites, writeAhead } from '@/core/cache/writeAhead';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isSame } from '@/core/isSame';
import { api } from '@/core/service/api';
import { arrivedPage } from '@/core/service/arrivals';
import { replyOrLook } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import type { Page } from '@/records/base';
import type { Template } from '@/records/notes';
import type { PostAttachment } from '@/records/posts/postFields';
import { objects, recordReader } from '@/records/recordReader';
import { utcNow } from '@/records/stamps';

export type TemplateFields = Pick<Template, 'title' | 'text' | 'attachments'>;

export const templatesKey = ['templates'] as const;

const readTemplate = recordReader<Template>(({ id }) => typeof id === 'string' && id, {
  id: '',
  created_at: '',
  updated_at: '',
  is_deleted: false,
  title: '',
  text: '',
  attachments: objects<PostAttachment>(),
});

async function loadTemplates(): Promise<Page<Template>> {
  const { data } = await api.get('/templates', { params: { limit: 200, offset: 0 } });
  return arrivedPage(data, readTemplate);
}

/** The account's texts for use again and again. */
export function useTemplatesList(enabled = true) {
  const query = useQuery({ queryKey: templatesKey, queryFn: loadTemplates, enabled });
  const data = useWithWrites(templatesKey, query.data);
  return { ...query, data, templates: data?.items ?? [], total: data?.total ?? 0 };
}

const TEMPORARY = 'temp-';

/** The service has not named it yet, so nothing can be asked of it. */
export const isBeingMade = ({ id }: Template) => id.startsWith(TEMPORARY);

/** The service may add to the attachments, so they are only counted. */
const has =
  ({ attachments, ...texts }: Partial<TemplateFields>) =>
  (template: Template) =>
    isSame({ ...template, ...texts }, template) &&
    (!attachments || attachments.length === template.attachments.length);

const asStored = async (id: string, fields: Partial<TemplateFields>) =>
  (await loadTemplates()).items.find((template) => template.id === id && has(fields)(template));

/** The outcome is told wherever the user is by then. */
function useToldMutation<Input>(done: string, mutationFn: (input: Input) => Promise<unknown>) {
  return useMutation({
    mutationFn,
    meta: { silent: true },
    onSuccess: () => toast.success(done),
    onError: (error) => {
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    },
  });
}

/** What was sent to make one template, and which there were before. */
export type Attempts = {
  sent: TemplateFields[];
  known: string[];
  /** The app has ended since. */
  isFromBefore?: boolean;
};

type NewTemplate = {
  fields: TemplateFields;
  attempts?: Attempts;
  /** Keeps the attempts before the request leaves, should the app end meanwhile. */
  secure?: () => Promise<void>;
};

/**
 * Makes the one template of a form. A request without a reply may have made it, so when "Сохранить" is
 * pressed again, that one is looked for first and takes over what the form holds by then.
 */
async function make(client: QueryClient, { fields, attempts, secure }: NewTemplate) {
  const tries = attempts ?? { sent: [], known: [] };
  const isOther = ({ title, text }: TemplateFields) =>
    title !== fields.title && text !== fields.text;
  // Written over what was left from before: the earlier one stays.
  if (tries.isFromBefore && tries.sent.length > 0 && tries.sent.every(isOther)) {
    tries.known.push(...(await loadTemplates()).items.map(({ id }) => id));
    tries.sent = [];
  }
  if (tries.sent.length === 0) tries.known.push(...knownIds(client));
  const made = tries.sent.length > 0 ? await findMade(tries) : undefined;
  tries.sent.push(fields);
  tries.isFromBefore = false;
  await secure?.();
  await replyOrLook<unknown>(
    made ? api.patch(`/templates/${made.id}`, fields) : api.post('/templates', fields),
    () => findMade({ ...tries, sent: [fields] }),
  );
}

/** The template that one of these attempts has made after all. */
export async function findMade({ sent, known }: Attempts): Promise<Template | undefined> {
  const { items } = await loadTemplates();
  return items.find(
    (template) => !known.includes(template.id) && sent.some((fields) => has(fields)(template)),
  );
}

const knownIds = (client: QueryClient) =>
  client.getQueryData<Page<Template>>(templatesKey)?.items.map(({ id }) => id) ?? [];

export function useCreateTemplate() {
  const client = useQueryClient();
  return useToldMutation('Шаблон создан', (template: NewTemplate) => {
    const now = utcNow();
    const times = { created_at: now, updated_at: now, is_deleted: false };
    const shown = { id: `${TEMPORARY}${Date.now()}`, ...times, ...template.fields };
    return writeAhead(client, templatesKey, addItem(shown), () => make(client, template));
  });
}

type TemplateChange = { id: string; patch: Partial<TemplateFields> };

export function useUpdateTemplate() {
  const client = useQueryClient();
  return useToldMutation('Шаблон обновлён', ({ id, patch }: TemplateChange) =>
    writeAhead(client, templatesKey, changeItem<Template>(id, patch), () =>
      replyOrLook<unknown>(api.patch(`/templates/${id}`, patch), () => asStored(id, patch)),
    ),
  );
}

export function useDeleteTemplate() {
  const client = useQueryClient();
  return useToldMutation('Шаблон удалён', (id: string) =>
    writeAhead(client, templatesKey, removeItem(id), () =>
      replyOrLook<unknown>(api.delete(`/templates/${id}`), async () =>
        (await asStored(id, {})) ? undefined : true,
      ),
    ),
  );
}
