// The marks of a name, of one inside it, and of one inside that.
const OPENING = '«„‚';
const CLOSING = '»“‘';

// What no name has before an inner one: a clause, another name, or a preposition as in "Ждём в „Волне“".
const NO_NAME = /[,:;!?…«„]|(?:^|\s)\p{Ll}{1,2}\s$/u;

/**
 * "«Детский сад „Сказка“" is how many write a name inside another one: the last mark stands for both. It gets the
 * missing one. Any other mark without a closing one counts until the end of its line, and not for all names below.
 */
export function closeQuotedNames(text: string): string {
  const marks = [...text.matchAll(/[«„»“\n]/g)];
  const waiting: number[] = [];
  for (const { 0: mark, index } of marks) {
    if (OPENING.includes(mark)) waiting.push(index);
    else if (mark !== '\n') waiting.pop();
  }

  const unclosed = new Set(waiting);
  let open: number[] = [];
  let result = '';
  let done = 0;
  for (const { 0: mark, index } of marks) {
    result += text.slice(done, index);
    done = index + 1;
    if (mark === '\n') {
      result += mark;
      open = open.filter((at) => !unclosed.has(at));
    } else if (OPENING.includes(mark)) {
      result += OPENING[Math.min(open.length, 2)];
      open.push(index);
    } else {
      let name = open.pop();
      result += name === undefined ? mark : CLOSING[Math.min(open.length, 2)];
      while (isUnclosedAround(name)) {
        name = open.pop();
        result += CLOSING[Math.min(open.length, 2)];
      }
    }
  }
  return result + text.slice(done);

  function isUnclosedAround(name: number | undefined): boolean {
    const outer = open.at(-1);
    return outer !== undefined && unclosed.has(outer) && !NO_NAME.test(text.slice(outer + 1, name));
  }
}
