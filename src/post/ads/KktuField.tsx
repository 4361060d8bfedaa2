/*
 * Draws the field for the code and, where the environment allows it, a button that asks the server
 * for a suggestion. A press reads the post's text, sends it and hands the answer to `take`, which
 * writes the code through `onType` and `onBlur` as if it had been typed. The answer may come late,
 * so it is dropped if the field is gone or its code has changed.
 */
import { useMutation } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { AppButton } from '@/ui/kit/AppButton';
import { useMounted } from '@/ui/useMounted';
import type { OptionProps } from '../options/OptionProps';
import { OrdTextField } from './OrdTextField';

type Suggestion = { ok?: boolean; code?: string; category?: string; error?: string };

const suggestKktu = async (ad_text: string) =>
  (await api.post<Suggestion>('/ai/suggest-kktu', { ad_text }, { _isRead: true })).data;

/** The category of what is advertised. The AI suggests one for the post's text. */
export function KktuField(props: OptionProps) {
  const { post, env, text, mediaEditor, onType, onBlur } = props;
  const isMounted = useMounted();
  const { mutateAsync, isPending } = useMutation({
    mutationFn: suggestKktu,
    meta: { callerTellsError: true },
  });
  const code = post.ord_kktu_code ?? '';

  // Compares the code of the moment when the answer arrives with that of the press, which needs
  // the callback to see the latest props. If the field was empty and "1.5.2" has been typed since,
  // the suggestion is dropped without a message.
  const { take } = useStableCallbacks({
    take(suggestion: Suggestion, codeBefore: string) {
      // The user has typed one meanwhile.
      if (code !== codeBefore) return;
      if (!suggestion.ok) return toast.error(suggestion.error || 'ИИ недоступен');
      if (!suggestion.code) return toast.error('ИИ не уверен в коде — введите вручную');
      onType({ ord_kktu_code: suggestion.code });
      // The field itself gets no blur from a suggestion, so whatever the form does on leaving a
      // field is called for here, after the new code is handed over.
      onBlur?.();
      const category = suggestion.category ? ` — ${suggestion.category}` : '';
      toast.success(`ККТУ: ${suggestion.code}${category}. Проверьте!`);
    },
  });

  function suggest() {
    const adText = text.read().trim();
    if (!adText) return toast.error('Сначала введите текст поста');
    const ask = () =>
      mutateAsync(adText).then(
        (suggestion) => isMounted.current && take(suggestion, code),
        (error) => {
          // A cancelled request is no failure to tell the user about, nor is one whose field has
          // gone.
          if (isMounted.current && !isCancel(error))
            toast.error('Не удалось получить подсказку ИИ');
        },
      );
    // Lets the media editor, if there is one, count as busy during the request; without it the
    // request runs directly. `ask` handles both outcomes itself, so nobody waits for the result.
    void (mediaEditor.current?.whileBusy(ask) ?? ask());
  }

  return (
    <OrdTextField {...props} name="ord_kktu_code" label="Код ККТУ (X.X.X) *" placeholder="1.5.2">
      {(env.canSetUp || env.aiAvailable) && (
        <AppButton
          title="Подобрать ИИ"
          accessibilityHint="Подобрать код ККТУ с ИИ"
          variant="secondary"
          fullWidth={false}
          loading={isPending}
          onPress={suggest}
        />
      )}
    </OrdTextField>
  );
}
