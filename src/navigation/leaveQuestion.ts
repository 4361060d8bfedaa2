import { createContext, use, useEffect, useEffectEvent } from 'react';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';

/**
 * Asks the user before an editor with unsaved changes is left. Returns false when nothing is unsaved; true when it has
 * opened a question and will call `leave` itself if the user agrees.
 */
export type LeaveQuestion = (leave: () => void) => boolean;

export type LeaveQuestions = ReturnType<typeof createLeaveQuestions>;

/** Collects the leave questions of editors that are closed together, such as those in an overlay. */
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

    /** Asks the questions of all open editors, the newest first, and then runs `action`. */
    ask(action: () => void) {
      // `action` may close the editors in a way that asks again, which must not happen twice.
      if (isLeaving) {
        action();
        return;
      }
      const request = ++lastRequest;
      const session = captureAccountSession();
      const askFrom = (open: LeaveQuestion[]) => {
        // Ignores an answer after a newer request or a sign-out, which could discard newer changes.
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

/** Wraps screens whose editors are closed together. */
export const LeaveQuestionsProvider = LeaveQuestionsContext.Provider;

/** Registers the leave question of an open editor. */
export function useLeaveQuestion(question: LeaveQuestion) {
  const questions = use(LeaveQuestionsContext);
  const ask = useEffectEvent(question);
  useEffect(() => questions.add((leave) => ask(leave)), [questions]);
}
