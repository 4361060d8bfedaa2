import { type ComponentRef, createContext, useRef } from 'react';
import type { ScrollView, View } from 'react-native';
import { Spacing } from '@/ui/tokens';

/** Scrolls a page to a field, and again while the content above it is still growing. */
export function useFieldScroll() {
  const scrollRef = useRef<ComponentRef<typeof ScrollView>>(null);
  const contentRef = useRef<FieldView>(null);
  const pending = useRef<FieldView | null>(null);

  const scrollToField = (field: FieldView) => {
    pending.current = field;
    requestAnimationFrame(() => {
      const content = contentRef.current;
      if (pending.current !== field || !content) return;
      field.measureLayout(
        content,
        (_x, y) => {
          if (pending.current !== field) return;
          pending.current = null;
          scrollRef.current?.scrollTo({ y: Math.max(0, y - Spacing.lg), animated: true });
        },
        () => {
          if (pending.current === field) pending.current = null;
        },
      );
    });
  };

  const onContentSizeChange = () => {
    if (pending.current) scrollToField(pending.current);
  };

  return { scrollRef, contentRef, scrollToField, onContentSizeChange };
}

export type FieldView = ComponentRef<typeof View>;

/** Scrolls the surrounding page to a field; does nothing outside `SettingsScreenLayout`. */
export const SettingsFieldScrollContext = createContext<(field: FieldView) => void>(() => {});
