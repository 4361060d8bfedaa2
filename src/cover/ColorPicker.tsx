import { ColorChoice } from '@/ui/form/ColorChoice';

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

type Props = { label: string; value: string; onChange: (color: string) => void };

/** `value` may have an opacity, which a new colour doesn't take over. */
export const ColorPicker = ({ label, value, onChange }: Props) => (
  <ColorChoice
    label={label}
    colors={COLOR_PALETTE}
    chosen={value.slice(0, 7).toLowerCase()}
    onChoose={onChange}
  />
);
