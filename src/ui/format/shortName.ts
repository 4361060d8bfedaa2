/** "Анна Петровна Иванова" is "Анна И." */
export function shortName(name: string): string {
  const [first = '', ...others] = name.trim().split(/\s+/);
  const last = others.at(-1);
  return last ? `${first} ${Array.from(last)[0]}.` : first;
}
