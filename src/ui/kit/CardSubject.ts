import { createContext, use } from 'react';

/** What the buttons of a card, a row or a message are about. */
export const CardSubject = createContext('');

/** The name of a button for screen readers: on a card its subject follows, as in "Удалить, «Ярмарка…»". */
export function useNameOnCard(name: string): string {
  const subject = use(CardSubject);
  return subject ? `${name}, ${subject}` : name;
}
