/** The request that creates a poll at VK. */
export type NewPoll = {
  question: string;
  answers: string[];
  is_anonymous: boolean;
  is_multiple: boolean;
  end_date: string | null;
};

/** A poll that is being typed. */
export type PollForm = {
  question: string;
  answers: string[];
  isAnonymous: boolean;
  isMultiple: boolean;
  /** The last day of voting, in local time: "2026-03-04". */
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

export const isBlankPoll = ({ question, answers }: PollForm) =>
  [question, ...answers].every(isBlank);

/** The poll to create; undefined while the question or a second answer is missing. */
export function toNewPoll(form: PollForm): NewPoll | undefined {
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
