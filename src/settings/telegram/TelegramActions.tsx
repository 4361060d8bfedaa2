/*
 * Draws the page's bottom bar: one button saves the form it is handed, the other posts a request
 * for a test message and shows the reply's text as a toast. That request carries no field values,
 * so while the form has unsaved changes a note says that the test goes to the stored chat. The
 * saving state belongs to the form, and only the state of the test is kept here.
 */
import Check from 'lucide-react-native/icons/check';
import Send from 'lucide-react-native/icons/send';
import { useState } from 'react';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import type { RecordForm } from '@/drafts/useRecordForm';
import { recordReader } from '@/records/recordReader';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { AppText } from '@/ui/kit/AppText';
import type { TelegramFields } from './telegramFields';

/**
 * An empty `message` fails this check even when `ok` is a boolean, since the toast would have
 * nothing to show.
 */
const readOutcome = recordReader<{ ok: boolean; message: string }>(
  ({ ok, message }) => typeof ok === 'boolean' && message,
  { ok: false, message: '' },
);

type Props = { form: RecordForm<TelegramFields> };

/** Saves the page, and has the service send a test message with the stored settings. */
export function TelegramActions({ form: { isChanged, isSaving, save } }: Props) {
  const [isTesting, setIsTesting] = useState(false);

  async function test() {
    setIsTesting(true);
    try {
      const { data } = await api.post('/settings/test-telegram');
      // A reply with `ok: false` is still a valid reply: its own message is shown as an error
      // toast, and the catch below isn't involved.
      const { ok, message } = validateReply(data, readOutcome);
      toast[ok ? 'success' : 'error'](message);
    } catch (error) {
      tellError(error, 'Тестовое сообщение не отправлено');
    }
    // Reached after a failure too, as the catch doesn't rethrow, so the button can't stay in its
    // loading state.
    setIsTesting(false);
  }

  return (
    <BottomActionBar
      footer={
        isChanged && (
          <AppText variant="note" tone="sub">
            «Тест» отправляет в сохранённый чат. Чтобы проверить новый, сначала сохраните.
          </AppText>
        )
      }
    >
      <BottomActionButton
        icon={Check}
        label="Сохранить"
        disabled={!isChanged && !isSaving}
        loading={isSaving}
        onPress={() => void save()}
      />
      <BottomActionButton
        icon={Send}
        label={isTesting ? 'Отправка...' : 'Тест'}
        loading={isTesting}
        onPress={() => void test()}
      />
    </BottomActionBar>
  );
}
