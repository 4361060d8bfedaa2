import { createLeaveQuestions } from '@/navigation/leaveQuestion';

/**
 * Questions before unsaved work is closed. Pressing the tab that is already open closes the editors but not
 * the composer, so each has its own.
 */
export const editorQuestions = createLeaveQuestions();
export const composerQuestions = createLeaveQuestions();
