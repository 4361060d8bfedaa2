import { useMutation } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { toast } from '@/core/toast';
import { useSupportStore } from '@/navigation/supportStore';
import { pickFromGallery } from '@/platform/files/imagePicker';
import { type Feedback, feedbackErrorText, submitFeedback } from '@/support/submitFeedback';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { createMessageKeeper } from './createMessageKeeper';

const MAX_SCREENSHOT_BYTES = 10 * 1024 * 1024;
const empty: Feedback = { message: '', category: 'question', screenshotUri: null };

/** What the user writes to support. It outlives the form on screen while a request is under way. */
export function useFeedbackForm() {
  const [draft, setDraft] = useState(empty);
  const [error, setError] = useState<string | null>(null);
  const [isSent, setIsSent] = useState(false);
  const { mutate, isPending } = useMutation({
    mutationFn: submitFeedback,
    onSuccess: () => {
      setDraft(({ category }) => ({ ...empty, category }));
      if (useSupportStore.getState().isOpen) setIsSent(true);
      else toast.success('Сообщение отправлено');
    },
    onError: (failure) => {
      setError(feedbackErrorText(failure));
      if (!useSupportStore.getState().isOpen) toast.error('Сообщение в поддержку не отправлено');
    },
  });

  const [keeper] = useState(createMessageKeeper);
  useEffect(() => {
    void keeper.restore().then((message) => {
      setDraft((current) => (current.message ? current : { ...current, message }));
    });
  }, [keeper]);
  useEffect(() => keeper.keep(draft.message), [keeper, draft.message]);

  const change = (part: Partial<Feedback>) => setDraft((current) => ({ ...current, ...part }));

  return {
    ...draft,
    error,
    isSent,
    isSending: isPending,
    hasContent: draft.message !== '' || draft.screenshotUri !== null,
    setMessage: (text: string) => change({ message: sanitizeText(text) }),
    setCategory: (category: Feedback['category']) => change({ category }),
    removeScreenshot: () => change({ screenshotUri: null }),
    async attachScreenshot() {
      const [image] = await pickFromGallery({ quality: 0.8 }).catch((failure: Error) => {
        console.warn('Screenshot not picked:', failure.message);
        setError('Не удалось открыть галерею');
        return [];
      });
      if (!image) return;
      if (image.size && image.size > MAX_SCREENSHOT_BYTES) {
        setError('Скриншот больше 10 МБ — выберите другой');
        return;
      }
      setError(null);
      change({ screenshotUri: image.uri });
    },
    send() {
      setError(null);
      mutate({ ...draft, message: draft.message.trim() });
    },
    writeMore: () => setIsSent(false),
    /** Leaving the form drops its text, but not one that is still being sent and may yet come back. */
    leave() {
      setIsSent(false);
      if (isPending) return;
      setDraft(empty);
      setError(null);
    },
  };
}

export type FeedbackFormState = ReturnType<typeof useFeedbackForm>;
