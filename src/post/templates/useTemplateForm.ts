import type { Template } from '@/records/posts/templates';
import type { KeptForm } from '../unsaved/createKeptForm';
import { type MakingParts, makingOptions } from '../unsaved/makingOptions';
import { useKeptForm } from '../unsaved/useKeptForm';
import { type TemplateFields, templateMaking } from './templates';

export type TemplateForm = KeptForm<TemplateFields, MakingParts<TemplateFields>>;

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
  useKeptForm(
    'templates',
    template?.id ?? 'new',
    () => fieldsOf(template),
    makingOptions(templateMaking, asSent),
  );
