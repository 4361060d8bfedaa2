import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { VariableInsertButton } from '@/post/textEditor/VariableInsertButton';
import { Labelled } from '@/ui/form/Labelled';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppCard } from '@/ui/kit/AppCard';
import { AppChip } from '@/ui/kit/AppChip';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { CardSubject } from '@/ui/kit/CardSubject';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { BlockDetails } from './BlockDetails';
import { type CoverBlock, FONT_OPTIONS, MAX_FONT, MIN_FONT, PRESETS } from './coverBlock';
import { moveEntry, removeEntry, replaceEntry } from './coverDesign';
import { DirectionPad } from './DirectionPad';
import { HideAtPicker } from './HideAtPicker';
import { MoveButtons } from './MoveButtons';
import { SignButton } from './SignButton';
import type { CoverForm } from './useCoverForm';

type Props = {
  form: CoverForm;
  index: number;
  /** How many blocks there are. */
  total: number;
  /** The cover is being updated or restored. */
  isBusy: boolean;
  groupId: string;
};

const fonts = FONT_OPTIONS.map(({ id, label }) => ({ value: id, label }));

/** One text of the cover. It renders alone when the user types in it. */
export function BlockEditor({ form, index, total, isBusy, groupId }: Props) {
  const block = useStore(form.store, ({ blocks }) => blocks[index]);
  const [isExpanded, setIsExpanded] = useState(false);
  // Removed, and the list is about to render without it.
  if (!block) return null;

  const setBlocks = (change: (blocks: CoverBlock[]) => CoverBlock[]) =>
    form.change({ blocks: change(form.store.getState().blocks) });
  const update = (changes: Partial<CoverBlock>) =>
    setBlocks((blocks) => replaceEntry(blocks, index, changes));
  const move = (step: number) => setBlocks((blocks) => moveEntry(blocks, index, step));

  const name = `Область ${index + 1}`;
  return (
    <CardSubject value={name}>
      <AppCard role="group" aria-label={name}>
        <View style={[styles.line, styles.wrapping]}>
          <AppText variant="heading" accessibilityRole="header" aria-level={2}>
            {name}
          </AppText>
          {total > 1 && (
            <MoveButtons isFirst={index === 0} isLast={index === total - 1} onMove={move} />
          )}
          <View style={[styles.line, styles.end]}>
            <AppLink
              title={isExpanded ? 'Свернуть' : 'Настройки'}
              tone="text"
              aria-expanded={isExpanded}
              onPress={() => setIsExpanded(!isExpanded)}
              style={styles.link}
            />
            {total > 1 && (
              <IconButton
                icon={Trash2}
                tone="sub"
                label="Удалить"
                style={styles.bin}
                onPress={() => setBlocks((blocks) => removeEntry(blocks, index))}
              />
            )}
          </View>
        </View>
        <AppInput
          nested
          multiline
          autoCapitalize="sentences"
          editable={!isBusy}
          accessibilityLabel={`${name}: текст`}
          placeholder="Текст на обложке..."
          value={block.text}
          onChangeText={(text) => update({ text: sanitizeText(text) })}
          style={styles.text}
        />
        <View style={[styles.line, styles.wrapping, styles.apart]}>
          <AppText variant="note" tone="sub">
            Enter = перенос строки
          </AppText>
          <VariableInsertButton
            groupId={groupId}
            onInsert={(token) => update({ text: block.text + token })}
          />
        </View>
        <View style={styles.chips}>
          <AppChip
            label="Жирный"
            role="checkbox"
            active={block.bold}
            onPress={() => update({ bold: !block.bold })}
          />
          <AppChip
            label="Курсив"
            role="checkbox"
            active={block.italic}
            onPress={() => update({ italic: !block.italic })}
          />
        </View>
        <ChipChoice
          options={fonts}
          chosen={block.font_id}
          onChoose={(font_id) => update({ font_id })}
        />
        <Labelled label={`Позиция: ${block.x_pct}% × ${block.y_pct}%`}>
          <View style={styles.position}>
            <DirectionPad place={block} onMove={update} />
            <View style={styles.grid}>
              {PRESETS.map(({ id, label, name, x, y }) => (
                <SignButton
                  key={id}
                  sign={label}
                  label={name}
                  isChosen={block.x_pct === x && block.y_pct === y}
                  onPress={() => update({ x_pct: x, y_pct: y })}
                />
              ))}
            </View>
          </View>
        </Labelled>
        <FontSize value={block.font_size} onChange={(font_size) => update({ font_size })} />
        <View>
          <AppToggle
            nested
            title="Подложка"
            value={block.backdrop}
            onValueChange={(backdrop) => update({ backdrop })}
          />
          <HideAtPicker hideAt={block.hide_at} onChange={(hide_at) => update({ hide_at })} />
        </View>
        {isExpanded && <BlockDetails block={block} onUpdate={update} />}
      </AppCard>
    </CardSubject>
  );
}

const FONT_STEP = 2;
const fontSizes = [MIN_FONT, 28, 36, 48, 64, 80, 100, MAX_FONT].map((value) => ({
  value,
  label: String(value),
}));

function FontSize({ value, onChange }: { value: number; onChange: (size: number) => void }) {
  const { colors, fills } = useAppTheme();
  const share = (value - MIN_FONT) / (MAX_FONT - MIN_FONT);
  return (
    <Labelled label={`Размер шрифта: ${value}`}>
      <View style={styles.fontSize}>
        <SignButton
          sign="−"
          label="Уменьшить шрифт"
          onPress={() => onChange(Math.max(MIN_FONT, value - FONT_STEP))}
        />
        <View style={[styles.bar, { backgroundColor: colors.g3 }]}>
          <View
            style={[
              styles.filled,
              { backgroundColor: fills.accent, width: `${Math.min(1, Math.max(0, share)) * 100}%` },
            ]}
          />
        </View>
        <SignButton
          sign="+"
          label="Увеличить шрифт"
          onPress={() => onChange(Math.min(MAX_FONT, value + FONT_STEP))}
        />
      </View>
      <ChipChoice options={fontSizes} chosen={value} onChoose={onChange} />
    </Labelled>
  );
}

const GRID_GAP = 4;

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  wrapping: { flexWrap: 'wrap', columnGap: Spacing.xs },
  end: { marginLeft: 'auto' },
  bin: { marginRight: -Spacing.sm },
  apart: { justifyContent: 'space-between' },
  link: { alignSelf: 'center' },
  text: { minHeight: 84 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  position: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-around',
    gap: Spacing.md,
  },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: GRID_GAP,
    width: 3 * 44 + 2 * GRID_GAP,
  },
  fontSize: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  bar: { flex: 1, height: 6, borderRadius: Radius.full, overflow: 'hidden' },
  filled: { height: 6 },
});
