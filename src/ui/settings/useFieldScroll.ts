import { type ComponentRef, useRef } from 'react';
import type { ScrollView } from 'react-native';
import type { FieldView } from '@/ui/settings/SettingsFieldScrollContext';
import { Spacing } from '@/ui/tokens';

/** Brings a field to the top of a page, also one whose surroundings are still growing. */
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
