import { createLeaveQuestions } from '@/navigation/leaveQuestion';

/** A touch on the shown tab closes the editors of posts, but not the composer: each asks for itself. */
export const editorQuestions = createLeaveQuestions();
export const composerQuestions = createLeaveQuestions();
