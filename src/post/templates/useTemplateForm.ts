import type { PersistedForm } from '@/drafts/createPersistedForm';
import { type CreateAttempts, newRecordFormOptions } from '@/drafts/newRecordFormOptions';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { Template } from '@/records/posts/templates';
import { type TemplateFields, templateCreateConfig } from './templates';

export type TemplateForm = PersistedForm<TemplateFields, CreateAttempts<TemplateFields>>;

const fieldsOf = ({ title = '', text = '', attachments = [] }: Partial<TemplateFields> = {}) => ({
  title,
  text,
  attachments,
});

export function asSent(fields: Partial<TemplateFields>): TemplateFields {
  const { title, text, attachments } = fieldsOf(fields);
  return { title: title.trim(), text: text.trim(), attachments };
}

/** The form of a template; without one, that of a new one. */
export const useTemplateForm = (template: Template | undefined): TemplateForm | undefined =>
  usePersistedForm(
    'templates',
    template?.id ?? 'new',
    () => fieldsOf(template),
    newRecordFormOptions(templateCreateConfig, asSent),
  );
