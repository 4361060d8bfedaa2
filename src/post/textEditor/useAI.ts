import { useMutation } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useRef } from 'react';
import { api } from '@/core/api/api';
import { validateReply } from '@/core/api/validateReply';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { recordReader } from '@/records/recordReader';
import type { AIAction, AIRequest, AIResponse } from '@/records/settings/ai';
import { hideVariables } from '@/text/tools/hideVariables';
import { sanitizeText } from '@/ui/format/sanitizeText';

type AiTask = { text: string; action: AIAction; customPrompt?: string; signal?: AbortSignal };

type Handlers = {
  onSuccess: (result: string, task: AiTask) => void;
  onError: (message: string) => void;
};

const AI_REQUEST_TIMEOUT = 120_000;

const readResponse = recordReader<AIResponse>(() => true, { ok: false, result: '', error: '' });

/** Variables come back as they were: the AI would correct, decline or translate their names. */
async function askAi({ text, action, customPrompt, signal }: AiTask): Promise<AIResponse> {
  const { hide, restore } = hideVariables({ asNumbers: true });
  const custom_prompt = customPrompt && hide(customPrompt);
  const body: AIRequest = { text: hide(text), action, custom_prompt };
  const { data } = await api.post('/ai/process', body, {
    timeout: AI_REQUEST_TIMEOUT,
    signal,
    _isRead: true,
  });
  const reply = validateReply(data, readResponse);
  return { ...reply, result: restore(reply.result ?? '') };
}

/** Rewrites a text with the account's AI. If the screen closes meanwhile, the result is dropped. */
export function useAI({ onSuccess, onError }: Handlers) {
  const request = useRef<AbortController>(null);
  const { mutateAsync, isPending } = useMutation({
    mutationFn: askAi,
    meta: { callerTellsError: true },
  });

  function finish(reply: AIResponse, task: AiTask) {
    const result = reply.ok ? sanitizeText(reply.result) : '';
    if (result.trim()) onSuccess(result, task);
    else onError(reply.error || 'Неизвестная ошибка AI');
  }

  return {
    isPending,
    /** The post can't be saved before the answer, which may take two minutes: the user needn't wait for it. */
    stop: () => request.current?.abort(),
    run(task: AiTask): Promise<void> {
      request.current = new AbortController();
      return mutateAsync({ ...task, signal: request.current.signal }).then(
        (reply) => finish(reply, task),
        (error) => {
          if (!isCancel(error)) onError(extractErrorMessage(error) || 'Ошибка сети');
        },
      );
    },
  };
}
