import { useEffect, useState } from 'react';
import { BarNote } from '@/post/frame/BarNote';

const PATIENCE_MS = 4000;

/** Without a connection it can take minutes to learn what became of a save; nobody has to wait for that. */
export function SlowSaveNote() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE_MS);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <BarNote text="Сервер пока не отвечает. Можно выйти: черновик сохранён, а о результате мы сообщим" />
  );
}
