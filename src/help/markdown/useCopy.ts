import { useEffect, useRef, useState } from 'react';
import { logFailure } from '@/core/errors/localLog';
import { toast } from '@/core/toast';
import { writeClipboard } from '@/platform/clipboard';
import { hapticLight } from '@/platform/haptics';

const SHOWN_MS = 1500;

export function useCopy(text: string) {
  const [copied, setCopied] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  async function copy() {
    hapticLight();
    try {
      await writeClipboard(text);
    } catch (error) {
      logFailure('[help] clipboard write failed', error);
      toast.error('Не удалось скопировать');
      return;
    }
    toast.success('Скопировано');
    setCopied(true);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setCopied(false), SHOWN_MS);
  }

  return { copied, copy };
}
