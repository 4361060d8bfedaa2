import { createContext, use, useEffect, useEffectEvent } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';

/**
 * False: nothing is unsaved, go ahead. True: the editor has put its question and calls `leave` itself if the user agrees.
 */
export type LeaveQuestion = (leave: () => void) => boolean;

export type LeaveQuestions = ReturnType<typeof createLeaveQuestions>;

/** The questions of the editors open in one place. */
export function createLeaveQuestions() {
  let questions: LeaveQuestion[] = [];
  let lastRequest = 0;
  let isLeaving = false;

  return {
    add(question: LeaveQuestion) {
      questions = [...questions, question];
      return () => {
        questions = questions.filter((other) => other !== question);
      };
    },

    /** Runs `action` once every open editor, the newest first, has agreed to be left. */
    ask(action: () => void) {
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
    },
  };
}

const LeaveQuestionsContext = createContext<LeaveQuestions>(createLeaveQuestions());

/** Around a place whose editors are left together. */
export const LeaveQuestionsProvider = LeaveQuestionsContext.Provider;

/** An open editor puts its leave question here, so that nothing closes or replaces it without asking. */
export function useLeaveQuestion(question: LeaveQuestion) {
  const questions = use(LeaveQuestionsContext);
  const ask = useEffectEvent(question);
  useEffect(() => questions.add((leave) => ask(leave)), [questions]);
}
