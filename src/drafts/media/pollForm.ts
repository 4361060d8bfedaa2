/** A poll as VK is to make it. */
export type NewPoll = {
  question: string;
  answers: string[];
  is_anonymous: boolean;
  is_multiple: boolean;
  end_date: string | null;
};

/** A poll as far as it is typed. */
export type PollForm = {
  question: string;
  answers: string[];
  isAnonymous: boolean;
  isMultiple: boolean;
  /** The local day at whose end voting ends: "2026-03-04". */
  lastDay: string | null;
};

export const MIN_ANSWERS = 2;
export const MAX_ANSWERS = 10;

export const newPollForm = (): PollForm => ({
  question: '',
  answers: ['', ''],
  isAnonymous: true,
  isMultiple: false,
  lastDay: null,
});

const isBlank = (text: string) => text.trim() === '';

/** Nothing typed that anybody would miss. */
export const isBlankPoll = ({ question, answers }: PollForm) =>
  [question, ...answers].every(isBlank);

/** The poll that the form describes; none while it lacks its question or a second answer. */
export function pollOf(form: PollForm): NewPoll | undefined {
  const question = form.question.trim();
  const answers = form.answers.filter((answer) => !isBlank(answer)).map((answer) => answer.trim());
  if (!question || answers.length < MIN_ANSWERS) return undefined;
  return {
    question,
    answers,
    is_anonymous: form.isAnonymous,
    is_multiple: form.isMultiple,
    end_date: form.lastDay && new Date(`${form.lastDay}T23:59:59`).toISOString(),
  };
}
