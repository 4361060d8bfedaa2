import { Fragment, type ReactNode } from 'react';
import { Text } from 'react-native';
import { cutText } from '@/ui/format/cutText';
import { FontFamily } from '@/ui/tokens';
import { ContentLink } from './links/ContentLink';
import { getUnnamedHost } from './links/getUnnamedHost';
import { openContentUrl } from './links/openContentUrl';
import { isVkEntityDestination, vkRefToUrl } from './links/vkRefs';
import { type ContentPart, parseContentText } from './parseContentText';
import { type Piece, splitByOccurrences } from './splitByOccurrences';

export type VkTextHandlers = {
  onOpenVkRef?: (ref: string, caption: string) => void;
  onOpenExternal?: (url: string) => void;
};

/**
 * Renders the children of a `Text`: the post's text with links, and with highlighted occurrences of `search`. Longer
 * texts are cut after `budget` characters, counted like `contentTextLength`.
 */
export function renderVkText(
  text: string,
  textColor: string,
  linkColor: string = textColor,
  handlers: VkTextHandlers = {},
  search = '',
  budget = Number.POSITIVE_INFINITY,
): ReactNode[] {
  const nodes: ReactNode[] = [];
  const parts = parseContentText(text, budget);
  // What is found may begin in a link and end behind it.
  const pieces = splitByOccurrences(parts.map((part) => part.text).join(''), search);
  let done = 0;
  for (const [index, part] of parts.entries()) {
    if (done >= budget) break;
    // Composed like the pieces, or their places would differ.
    const whole = search ? part.text.normalize('NFC') : part.text;
    const content = markOccurrences(cutText(whole, budget - done), done, pieces, linkColor);
    done += whole.length;
    const target = linkTarget(part, handlers);
    nodes.push(
      target ? (
        <ContentLink key={index} {...target} style={{ color: linkColor }}>
          {content}
          {part.url && getUnnamedHost(part.text, part.url)}
        </ContentLink>
      ) : (
        <Fragment key={index}>{content}</Fragment>
      ),
    );
  }
  return nodes;
}

function linkTarget(part: ContentPart, handlers: VkTextHandlers) {
  const { vkRef } = part;
  const url = part.url ?? (vkRef && vkRefToUrl(vkRef));
  if (!url) return null;
  const ref = vkRef ?? (isVkEntityDestination(url) ? url : undefined);
  const { onOpenVkRef, onOpenExternal = openContentUrl } = handlers;
  const onOpen = () => {
    if (ref && onOpenVkRef) onOpenVkRef(ref, part.text);
    else onOpenExternal(url);
  };
  return { url, onOpen };
}

/** Marks what is found of a part, which begins at `from` in the whole text. */
function markOccurrences(part: string, from: number, pieces: Piece[], color: string): ReactNode {
  const end = from + part.length;
  const own = pieces.filter(({ start, text }) => start < end && start + text.length > from);
  if (!own.some(({ found }) => found)) return part;
  const style = { backgroundColor: `${color}30`, color, fontFamily: FontFamily.semibold };
  return own.map(({ text: whole, found, start }) => {
    const text = whole.slice(Math.max(0, from - start), end - start);
    return found ? (
      <Text key={start} style={style}>
        {text}
      </Text>
    ) : (
      text
    );
  });
}
