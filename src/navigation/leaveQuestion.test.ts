import { changeAccountSession } from '@/core/session/accountSession';
import { createLeaveQuestions, type LeaveQuestion } from './leaveQuestion';

const { add: addLeaveQuestion, ask: askToLeave } = createLeaveQuestions();
let removals: (() => void)[] = [];
let answers: (() => void)[] = [];
const unsaved: LeaveQuestion = (leave) => {
  answers.push(leave);
  return true;
};
const open = (...questions: LeaveQuestion[]) => {
  removals = questions.map(addLeaveQuestion);
};

beforeEach(() => {
  answers = [];
});
afterEach(() => {
  for (const remove of removals) remove();
});

test('asks every editor with unsaved work before it acts, the newest first', () => {
  const asked: string[] = [];
  const named =
    (name: string): LeaveQuestion =>
    (leave) => {
      asked.push(name);
      return unsaved(leave);
    };
  const act = jest.fn();
  open(named('post'), () => false, named('picture'));

  askToLeave(act);
  expect(asked).toEqual(['picture']);
  answers[0]?.();
  expect(asked).toEqual(['picture', 'post']);
  expect(act).not.toHaveBeenCalled();
  answers[1]?.();
  expect(act).toHaveBeenCalledTimes(1);
});

test('an answer that comes too late does nothing', () => {
  const act = jest.fn();
  open(unsaved);

  askToLeave(act);
  askToLeave(() => {});
  answers[0]?.();
  askToLeave(act);
  changeAccountSession('another account');
  answers[2]?.();

  expect(act).not.toHaveBeenCalled();
});

test('what an agreed leave does asks no second time', () => {
  const act = jest.fn();
  open(unsaved);
  askToLeave(() => askToLeave(act));
  answers[0]?.();
  expect(act).toHaveBeenCalledTimes(1);
  expect(answers).toHaveLength(1);
});
