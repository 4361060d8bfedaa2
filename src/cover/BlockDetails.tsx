import { StyleSheet, View } from 'react-native';
import { Labelled } from '@/ui/form/Labelled';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { Spacing } from '@/ui/tokens';
import { ColorPicker } from './ColorPicker';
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

const styles = StyleSheet.create({
  signs: { flexDirection: 'row', gap: Spacing.sm },
});
