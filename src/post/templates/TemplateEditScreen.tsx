import Check from 'lucide-react-native/icons/check';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { quoteName } from '@/core/community/communityNames';
import { getChangedFields } from '@/core/getChangedFields';
import type { PersistedForm } from '@/drafts/createPersistedForm';
import { type CreateAttempts, newRecordFormOptions } from '@/drafts/newRecordFormOptions';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import { useWriteAndClose } from '@/drafts/useWriteAndClose';
import { RECORD_TEXT_MAX } from '@/records/posts/postFields';
import type { Template } from '@/records/posts/templates';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LongField } from '@/ui/form/LongField';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppButton } from '@/ui/kit/AppButton';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { mediaApi } from '../media/MediaApi';
import { MediaEditor, type MediaEditorHandle } from '../media/MediaEditor';
import {
  type TemplateFields,
  templateCreateConfig,
  useCreateTemplate,
  useDeleteTemplate,
  useUpdateTemplate,
} from './templates';

type Props = {
  /** Left out for a new template. */
  template?: Template;
  onBack: () => void;
};

const own = mediaApi();

/** The form of a template. It closes once the template is saved. */
export function TemplateEditScreen(props: Props) {
  const form = useTemplateForm(props.template);
  return form ? <Form {...props} form={form} /> : null;
}

function Form({ template, onBack, form }: Props & { form: TemplateForm }) {
  const media = useRef<MediaEditorHandle>(null);
  const fields = useStore(form.store);
  const { change } = form;
  const [isUploading, setIsUploading] = useState(false);
  const { isBusy, writeAndClose } = useWriteAndClose(form, onBack);
  const create = useCreateTemplate().mutateAsync;
  const update = useUpdateTemplate().mutateAsync;
  const remove = useDeleteTemplate().mutateAsync;

  const leave = useLeaveForm(form, onBack, { isSaving: isBusy, isUploading });

  async function save() {
    if (!(await media.current?.confirmComplete())) return;
    const written = toSentFields(form.store.getState());
    await writeAndClose(() =>
      template
        ? // Only the changed fields, so that changes from another device stay.
          update({
            id: template.id,
            patch: getChangedFields(written, form.start),
            seen: form.getBefore(),
          })
        : create({ body: written, ...form.extra, flush: form.flush }),
    );
  }

  async function askToDelete(deleted: Template) {
    const isAgreed = await showConfirm({
      title: 'Удалить шаблон?',
      message: `Шаблон ${quoteName(fields.title)} будет удалён`,
      yes: 'Удалить',
      isDestructive: true,
    });
    if (isAgreed) await writeAndClose(() => remove(deleted));
  }

  const isBlank = !fields.title.trim() || !fields.text.trim();
  return (
    <SettingsScreenLayout
      title={template ? 'Редактировать шаблон' : 'Новый шаблон'}
      onBack={leave}
      keyboard
      footer={
        <BottomActionBar>
          <BottomActionButton
            icon={Check}
            label={isUploading ? 'Загрузка…' : 'Сохранить'}
            disabled={isBlank || isUploading}
            loading={isBusy}
            onPress={() => void save()}
          />
        </BottomActionBar>
      }
    >
      <View style={styles.fields}>
        <LongField
          label="Название"
          placeholder="Название шаблона"
          max={100}
          editable={!isBusy}
          value={fields.title}
          onChangeText={(next) => change({ title: next })}
        />
        <LongField
          label="Текст"
          placeholder="Текст шаблона..."
          max={RECORD_TEXT_MAX}
          isMarked
          canPaste
          multiline
          editable={!isBusy}
          value={fields.text}
          onChangeText={(next) => change({ text: next })}
          style={styles.text}
        />
        <MediaEditor
          ref={media}
          draft={form.media}
          api={own}
          attachments={fields.attachments}
          onChange={(attachments) => change({ attachments })}
          onUploadingChange={setIsUploading}
          disabled={isBusy}
        />
        {template && (
          <AppButton
            title="Удалить"
            variant="danger"
            disabled={isBusy}
            onPress={() => askToDelete(template)}
          />
        )}
      </View>
    </SettingsScreenLayout>
  );
}

const styles = StyleSheet.create({
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg },
  text: { minHeight: 160 },
});

type TemplateForm = PersistedForm<TemplateFields, CreateAttempts<TemplateFields>>;

const toFields = ({ title = '', text = '', attachments = [] }: Partial<TemplateFields> = {}) => ({
  title,
  text,
  attachments,
});

function toSentFields(fields: Partial<TemplateFields>): TemplateFields {
  const { title, text, attachments } = toFields(fields);
  return { title: title.trim(), text: text.trim(), attachments };
}

/** The persisted form of a template, or of a new one. */
const useTemplateForm = (template: Template | undefined): TemplateForm | undefined =>
  usePersistedForm(
    'templates',
    template?.id ?? 'new',
    () => toFields(template),
    newRecordFormOptions(templateCreateConfig, toSentFields),
  );
