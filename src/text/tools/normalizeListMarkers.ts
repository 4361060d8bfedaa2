const MARKED_LINE = /^([ \t]*)[-*—–·][ \t\u00A0]+(\S.*)$/su;

/** Turns lines that begin with a dash, an asterisk or a middle dot into list items with "•". */
export function normalizeListMarkers(text: string): string {
  return text.split('\n').map(normalizeLine).join('\n');
}

function normalizeLine(line: string): string {
  const [, indent = '', item = ''] = MARKED_LINE.exec(line) ?? [];
  // "- Иван — врач" is a line of dialogue or a definition, not a list item.
  const isItem = /[\p{L}\p{N}]/u.test(item) && !/\s[—–-]\s/.test(item);
  return isItem ? `${indent}• ${item}` : line;
}
