import { useEffect, useEffectEvent } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/accountSession';

/**
 * False: nothing is unsaved, go ahead. True: the editor has put its question and calls `leave` itself if the user agrees.
 */
export type LeaveQuestion = (leave: () => void) => boolean;

let questions: LeaveQuestion[] = [];
let lastRequest = 0;
let isLeaving = false;

/** An editor open inside a tab puts its leave question here, so that nothing resets that tab without asking. */
export function useLeaveQuestion(question: LeaveQuestion) {
  const ask = useEffectEvent(question);
  useEffect(() => addLeaveQuestion((leave) => ask(leave)), []);
}

export function addLeaveQuestion(question: LeaveQuestion) {
  questions = [...questions, question];
  return () => {
    questions = questions.filter((other) => other !== question);
  };
}

/** Runs `action` once every open editor, the newest first, has agreed to be left. */
export function askToLeave(action: () => void) {
  // What an agreed leave does on its way must not ask a second time.
  if (isLeaving) {
    action();
    return;
  }
  const request = ++lastRequest;
  const session = captureAccountSession();
  const askFrom = (open: LeaveQuestion[]) => {
    // An answer that comes after another request, or for an account that has gone, must not throw newer work away.
    if (request !== lastRequest || !isAccountSessionCurrent(session)) return;
    const newest = open.at(-1);
    if (newest?.(() => askFrom(open.slice(0, -1)))) return;
    if (newest) {
      askFrom(open.slice(0, -1));
      return;
    }
    isLeaving = true;
    try {
      action();
    } finally {
      isLeaving = false;
    }
  };
  askFrom(questions);
}
