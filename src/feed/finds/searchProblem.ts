const ALLOWED = /^[\w\sА-Яа-яЁё.,!?-]*$/;

/** Why a search can't be made. */
export function searchProblem(words: string): string | undefined {
  if (words.length < 2) return 'Минимум 2 символа для поиска';
  return ALLOWED.test(words) ? undefined : 'Только буквы, цифры, пробелы и знаки препинания';
}
