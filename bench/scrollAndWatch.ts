/** Scrolls five screens a second, and returns the share of the list that was still blank when it became visible. */
export async function scrollAndWatch() {
  // No inner functions with names: the compiler would wrap them in a helper that the page doesn't have.
  const list = [...document.querySelectorAll('div')]
    .filter((each) => each.clientHeight > 300 && each.scrollHeight > each.clientHeight + 500)
    .at(-1);
  if (!list) return Number.NaN;
  list.scrollTop = 0;
  const { top, bottom, height } = list.getBoundingClientRect();
  const begun = await new Promise<number>(requestAnimationFrame);
  let blank = 0;
  let seen = 0;
  for (let now = begun, last = begun; now < begun + 1000; last = now) {
    now = await new Promise<number>(requestAnimationFrame);
    list.scrollTop += (now - last) * 5;
    const rows = [...list.querySelectorAll('div')]
      .filter(({ style, clientWidth }) => style.position === 'absolute' && clientWidth > 300)
      .map((row) => row.getBoundingClientRect())
      .sort((a, b) => a.top - b.top);
    let covered = top;
    for (const row of rows) {
      if (row.top > covered && covered < bottom) blank += Math.min(row.top, bottom) - covered;
      covered = Math.max(covered, row.bottom);
    }
    blank += Math.max(0, bottom - covered);
    seen += height;
  }
  return (100 * blank) / seen;
}
