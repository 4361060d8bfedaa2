import { StyleSheet, View } from 'react-native';
import { ColorChoice } from '@/ui/form/ColorChoice';
import { Labelled } from '@/ui/form/Labelled';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';
import { ALIGN_OPTIONS, type CoverBlock } from './coverBlock';
import { SignButton } from './SignButton';

const toOptions = (values: readonly number[], toLabel: (value: number) => string) =>
  values.map((value) => ({ value, label: toLabel(value) }));

const toDegrees = (rotation: number) => `${rotation}°`.replace('-', '−');

const toPercent = (opacity: number) => `${Math.round((opacity / 255) * 100)}%`;

const strokes = toOptions([0, 1, 2, 3, 4, 5], String);
const opacities = toOptions([40, 80, 120, 160, 200, 240], toPercent);
const rotations = toOptions([-45, -30, -15, 0, 15, 30, 45], toDegrees);

type Props = { block: CoverBlock; onUpdate: (changes: Partial<CoverBlock>) => void };

/** The less used settings of a text: colours, outline, alignment, rotation. */
export function BlockDetails({ block, onUpdate }: Props) {
  return (
    <>
      <ColorPicker
        label="Цвет текста"
        value={block.color}
        onChange={(color) => onUpdate({ color })}
      />
      <Labelled label={`Обводка: ${block.stroke_width}px`}>
        <ChipChoice
          options={strokes}
          chosen={block.stroke_width}
          onChoose={(stroke_width) => onUpdate({ stroke_width })}
        />
      </Labelled>
      {block.stroke_width > 0 && (
        <ColorPicker
          label="Цвет обводки"
          value={block.stroke_color}
          onChange={(stroke_color) => onUpdate({ stroke_color })}
        />
      )}
      {block.backdrop && (
        <>
          <Labelled label={`Прозрачность подложки: ${toPercent(block.backdrop_opacity)}`}>
            <ChipChoice
              options={opacities}
              chosen={block.backdrop_opacity}
              onChoose={(backdrop_opacity) => onUpdate({ backdrop_opacity })}
            />
          </Labelled>
          <ColorPicker
            label="Цвет подложки"
            value={block.backdrop_color}
            onChange={(backdrop_color) => onUpdate({ backdrop_color })}
          />
        </>
      )}
      <Labelled label="Выравнивание">
        <View style={styles.signs}>
          {ALIGN_OPTIONS.map(({ id, label, name }) => (
            <SignButton
              key={id}
              sign={label}
              label={name}
              isChosen={id === block.align}
              onPress={() => onUpdate({ align: id })}
            />
          ))}
        </View>
      </Labelled>
      <Labelled label={`Поворот: ${toDegrees(block.rotation)}`}>
        <ChipChoice
          options={rotations}
          chosen={block.rotation}
          onChoose={(rotation) => onUpdate({ rotation })}
        />
      </Labelled>
    </>
  );
}

/** The colours of texts, outlines and backdrops. */
const COLOR_PALETTE = [
  { value: '#ffffff', name: 'белый' },
  { value: '#000000', name: 'чёрный' },
  { value: '#e11d48', name: 'малиновый' },
  { value: '#f97316', name: 'оранжевый' },
  { value: '#eab308', name: 'жёлтый' },
  { value: '#22c55e', name: 'зелёный' },
  { value: '#06b6d4', name: 'бирюзовый' },
  { value: '#3b82f6', name: 'синий' },
  { value: '#8b5cf6', name: 'фиолетовый' },
  { value: '#ec4899', name: 'розовый' },
  { value: '#fbbf24', name: 'янтарный' },
  { value: '#34d399', name: 'мятный' },
  { value: '#60a5fa', name: 'голубой' },
  { value: '#a78bfa', name: 'сиреневый' },
  { value: '#f472b6', name: 'светло-розовый' },
];

type ColorPickerProps = { label: string; value: string; onChange: (color: string) => void };

/** `value` may have an opacity, which a new colour doesn't take over. */
const ColorPicker = ({ label, value, onChange }: ColorPickerProps) => (
  <ColorChoice
    label={label}
    colors={COLOR_PALETTE}
    chosen={value.slice(0, 7).toLowerCase()}
    onChoose={onChange}
  />
);

const styles = StyleSheet.create({
  signs: { flexDirection: 'row', gap: Spacing.sm },
});
