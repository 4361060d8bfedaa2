import { useEffect, useState } from 'react';
import { BarNote } from '@/post/frame/BarNote';

const DELAY_MS = 4000;

/** After a lost reply, checking the outcome can take minutes: tells the user that he doesn't have to wait. */
export function SlowSaveNote() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <BarNote text="Сервер пока не отвечает. Можно выйти: черновик сохранён, а о результате мы сообщим" />
  );
}
