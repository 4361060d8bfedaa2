/*
 * Lists the models as radio rows in a box of limited height and opens it at the chosen one. Each
 * row reports its position once it is laid out, and showChosen waits for the row whose id matches.
 * The choice itself is kept by the caller: a press only calls onSelect, and the mark moves when
 * the new model comes back as a prop.
 */
import Check from 'lucide-react-native/icons/check';
import { type ComponentRef, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import type { AiModelsResponse } from './useAIModels';

type Props = { models: AiModelsResponse['models']; model: string; onSelect: (id: string) => void };

/** The models to choose from, in a list that scrolls inside the page. */
export function ModelChoice({ models, model, onSelect }: Props) {
  const { colors } = useAppTheme();
  const list = useRef<ComponentRef<typeof ScrollView>>(null);
  // A ref, because changing it must not render the list again. It lasts until the component is
  // mounted anew, which AiModelList brings about by using the provider as the key.
  const isShown = useRef(false);
  /** Scrolls to the chosen model, once, as soon as its position is known. */
  function showChosen(id: string, y: number) {
    // Rows can be laid out again later, and a newly chosen row would then pull the list away from
    // where the user has scrolled. If no id matches the model, the list stays at its top.
    if (id !== model || isShown.current) return;
    isShown.current = true;
    // The position is measured from the top of the scrolled content, so it serves as the offset as
    // it is: with four rows of 52 above the chosen one, y is 208.
    list.current?.scrollTo({ y, animated: false });
  }
  return (
    <>
      <AppText variant="note" tone="sub">
        Выбор модели вступит в силу после сохранения.
      </AppText>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        ref={list}
        nestedScrollEnabled
        style={styles.list}
        accessibilityRole="radiogroup"
      >
        {models.map(({ id, name, description, is_free }) => (
          <AppPress
            key={id}
            onPress={() => onSelect(id)}
            onLayout={({ nativeEvent }) => showChosen(id, nativeEvent.layout.y)}
            haptic="selection"
            accessibilityRole="radio"
            accessibilityLabel={`Модель ${name || id}${is_free ? ', бесплатно' : ''}`}
            accessibilityHint={description}
            aria-checked={id === model}
            style={[styles.model, id === model && { backgroundColor: colors.g2 }]}
          >
            <View style={styles.texts}>
              <AppText variant="row">
                {name || id}
                {is_free && <AppText tone="ok"> FREE</AppText>}
              </AppText>
              {description ? (
                <AppText variant="note" tone="sub" numberOfLines={1}>
                  {description}
                </AppText>
              ) : null}
            </View>
            {id === model && <AppIcon icon={Check} tone="accent" />}
          </AppPress>
        ))}
      </ScrollView>
    </>
  );
}

/**
 * At 280 high the box holds five rows of 52 and part of a sixth, which hints that there is more to
 * scroll.
 */
const styles = StyleSheet.create({
  // The texts are aligned with the card's; the background of the chosen row is wider.
  list: { maxHeight: 280, marginHorizontal: -Spacing.sm },
  model: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    minHeight: 52,
    paddingHorizontal: Spacing.sm,
    paddingVertical: Spacing.xs,
    borderRadius: Radius.md,
  },
  texts: { flex: 1 },
});
