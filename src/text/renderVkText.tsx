import { Fragment, type ReactNode } from 'react';
import { Text } from 'react-native';
import { cutText } from '@/ui/format/cutText';
import { FontFamily } from '@/ui/tokens';
import { ContentLink } from './links/ContentLink';
import { getUnnamedHost } from './links/getUnnamedHost';
import { openContentUrl } from './links/openContentUrl';
import { isVkEntityDestination, vkRefToUrl } from './links/vkRefs';
import { type ContentPart, parseContentText } from './parseContentText';
import { splitByOccurrences } from './splitByOccurrences';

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
  let left = budget;
  for (const [index, part] of parseContentText(text, budget).entries()) {
    if (left <= 0) break;
    const piece = cutText(part.text, left);
    left -= part.text.length;
    const content = markOccurrences(piece, search, linkColor);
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

function markOccurrences(piece: string, search: string, color: string): ReactNode {
  const pieces = splitByOccurrences(piece, search);
  if (pieces.length < 2 && !pieces[0]?.found) return piece;
  const style = { backgroundColor: `${color}30`, color, fontFamily: FontFamily.semibold };
  return pieces.map(({ text, found, start }) =>
    found ? (
      <Text key={start} style={style}>
        {text}
      </Text>
    ) : (
      text
    ),
  );
}
