import Check from 'lucide-react-native/icons/check';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isSame } from '@/core/isSame';
import { showAlert } from '@/platform/alert';
import type { Template } from '@/records/notes';
import { RECORD_TEXT_MAX } from '@/records/postFields';
import { askToDiscard, useLeaveGuard } from '@/ui/form/useLeaveGuard';
import { AppButton } from '@/ui/kit/AppButton';
import { BottomActionBar } from '@/ui/kit/BottomActionBar';
import { BottomActionButton } from '@/ui/kit/BottomActionButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useMounted } from '@/ui/useMounted';
import { LongField } from '../fields/LongField';
import { mediaApi } from '../media/MediaApi';
import { MediaEditor, type MediaEditorHandle } from '../media/MediaEditor';
import {
  type TemplateFields,
  useCreateTemplate,
  useDeleteTemplate,
  useUpdateTemplate,
} from './templates';

type Props = {
  /** Without it a new one is written. */
  template?: Template;
  onBack: () => void;
};

const empty: TemplateFields = { title: '', text: '', attachments: [] };
const own = mediaApi();

/** The form of one template. It closes once the service has taken it. */
export function TemplateEditScreen({ template, onBack }: Props) {
  const { colors } = useAppTheme();
  const insets = useScreenInsets();
  const media = useRef<MediaEditorHandle>(null);
  const [start] = useState<TemplateFields>(() => {
    const { title, text, attachments } = template ?? empty;
    return { title, text, attachments };
  });
  const latest = useRef(start);
  const [fields, setFields] = useState(start);
  const [isUploading, setIsUploading] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  const isOpen = useMounted();
  const create = useCreateTemplate().mutateAsync;
  const update = useUpdateTemplate().mutateAsync;
  const remove = useDeleteTemplate().mutateAsync;

  function change(next: Partial<TemplateFields>) {
    latest.current = { ...latest.current, ...next };
    setFields(latest.current);
  }

  const leave = useLeaveGuard((agreed) => {
    const isTouched = isUploading || media.current?.hasUnfinished() || !isSame(fields, start);
    return isTouched ? askToDiscard(agreed) : false;
  }, onBack);

  async function close(write: () => Promise<unknown>) {
    setIsBusy(true);
    // Its failure has been told.
    const isDone = await write().then(
      () => true,
      () => false,
    );
    if (!isOpen.current) return;
    setIsBusy(false);
    if (isDone) onBack();
  }

  async function save() {
    if (!(await media.current?.confirmComplete())) return;
    const { title, text, attachments } = latest.current;
    const written = { title: title.trim(), text: text.trim(), attachments };
    await close(() =>
      template ? update({ id: template.id, patch: changesOf(written, start) }) : create(written),
    );
  }

  const askToDelete = ({ id }: Template) =>
    showAlert('Удалить шаблон?', `Шаблон «${fields.title}» будет удалён`, [
      { text: 'Отмена', style: 'cancel' },
      { text: 'Удалить', style: 'destructive', onPress: () => void close(() => remove(id)) },
    ]);

  const isBlank = !fields.title.trim() || !fields.text.trim();
  return (
    <View style={[styles.screen, { paddingTop: insets.top, backgroundColor: colors.bg }]}>
      <SettingsScreenLayout
        title={template ? 'Редактировать шаблон' : 'Новый шаблон'}
        onBack={leave}
        keyboard
        footer={
          <BottomActionBar bottomInset={insets.bottom}>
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
    </View>
  );
}

/** What another device has changed meanwhile stays. */
const changesOf = (fields: TemplateFields, start: TemplateFields): Partial<TemplateFields> =>
  Object.fromEntries(
    Object.entries(fields).filter(
      ([name, value]) => !isSame(value, start[name as keyof TemplateFields]),
    ),
  );

const styles = StyleSheet.create({
  screen: { flex: 1 },
  fields: { gap: Spacing.lg, paddingHorizontal: Spacing.lg },
  text: { minHeight: 160 },
});
