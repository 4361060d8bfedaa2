import { type ComponentRef, createContext, type RefObject, use } from 'react';
import type { View } from 'react-native';
import type { MarkdownStyles } from '@/help/markdown/markdownStyles';
import type { MarkdownNode } from '@/help/markdown/parseMarkdown';

export type ViewRef = RefObject<ComponentRef<typeof View> | null>;

type MarkdownLook = {
  styles: MarkdownStyles;
  anchor?: string;
  term?: string;
  highlightBg: string;
  /** The first text that contains the term. */
  firstMatch?: MarkdownNode;
  /** Set to the view that the page scrolls to: the anchor's heading or the first match. */
  targetRef: ViewRef;
};

export const MarkdownLookContext = createContext<MarkdownLook | null>(null);

export function useMarkdownLook(): MarkdownLook {
  const look = use(MarkdownLookContext);
  if (!look) throw new Error('Drawn outside of a MarkdownView');
  return look;
}
