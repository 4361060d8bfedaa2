import { useMutation } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { createMessageDrafts } from '@/chat/createMessageDrafts';
import { logFailure } from '@/core/errors/localLog';
import { describeFailure } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { pickFromGallery } from '@/platform/files/imagePicker';
import { type Feedback, feedbackErrorText, submitFeedback } from '@/support/submitFeedback';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { useBusy } from '@/ui/useBusy';

const MAX_SCREENSHOT_BYTES = 10 * 1024 * 1024;
const empty: Omit<Feedback, 'message'> = { category: 'question', screenshotUri: null };

const drafts = createMessageDrafts('support');
const MESSAGE = 'message';

/** The message to support. The state outlives the visible form while a request is running. */
export function useFeedbackForm(isVisible: boolean) {
  const { text: message } = drafts.useDraft(MESSAGE);
  const [draft, setDraft] = useState(empty);
  const [error, setError] = useState<string | null>(null);
  const [isSent, setIsSent] = useState(false);
  const picking = useBusy();
  const { mutate, isPending } = useMutation({
    mutationFn: submitFeedback,
    onSuccess: () => {
      drafts.drop(MESSAGE);
      setDraft(({ category }) => ({ ...empty, category }));
      if (isVisible) setIsSent(true);
      else toast.success('Сообщение отправлено');
    },
    onError: (failure) => {
      setError(feedbackErrorText(failure));
      if (!isVisible) toast.error(describeFailure(failure, 'Сообщение в поддержку не отправлено'));
    },
  });

  useEffect(() => void drafts.open(), []);

  const change = (part: Partial<typeof empty>) => setDraft((current) => ({ ...current, ...part }));

  return {
    ...draft,
    message,
    error,
    isSent,
    isSending: isPending,
    isPicking: picking.isBusy,
    hasContent: message !== '' || draft.screenshotUri !== null || picking.isBusy,
    setMessage: (text: string) => drafts.change(MESSAGE, { text: sanitizeText(text) }),
    setCategory: (category: Feedback['category']) => change({ category }),
    removeScreenshot: () => change({ screenshotUri: null }),
    attachScreenshot: () =>
      picking.run(
        async () => {
          const [image] = await pickFromGallery({ quality: 0.8 });
          if (!image) return;
          const isTooLarge = image.size && image.size > MAX_SCREENSHOT_BYTES;
          setError(isTooLarge ? 'Скриншот больше 10 МБ — выберите другой' : null);
          if (!isTooLarge) change({ screenshotUri: image.uri });
        },
        (failure) => {
          logFailure('Screenshot not picked:', failure);
          setError('Не удалось открыть галерею');
        },
      ),
    send() {
      setError(null);
      mutate({ ...draft, message: message.trim() });
    },
    writeMore: () => setIsSent(false),
    /** Deletes the text when the form is closed, except while it is being sent: a failure brings it back. */
    leave() {
      setIsSent(false);
      if (isPending) return;
      drafts.drop(MESSAGE);
      setDraft(empty);
      setError(null);
    },
  };
}

export type FeedbackFormState = ReturnType<typeof useFeedbackForm>;
