import type { BuiltinVariable, Variable } from '@/records/variables';

const AUDIENCE_HINT =
  'Обновляется раз в 5 минут. Вступили и вышли — по статистике ВКонтакте, с задержкой';

export type VariableSection = {
  key: 'audience' | 'custom';
  title: string;
  hint?: string;
  items: { key: string; name: string; subtitle: string; value: string }[];
};

/** The variables that can be put into a text: first those about a community's audience, then the user's own. */
export function buildVariableSections(
  builtin: readonly BuiltinVariable[] = [],
  own: readonly Variable[] = [],
): VariableSection[] {
  const sections: VariableSection[] = [
    {
      key: 'audience',
      title: 'Аудитория',
      hint: AUDIENCE_HINT,
      items: builtin.map(({ name, label, value }) => ({ key: name, name, subtitle: label, value })),
    },
    {
      key: 'custom',
      title: 'Мои переменные',
      items: own.map(({ id, name, source, value }) => ({
        key: id,
        name,
        subtitle: source === 'narodmon' ? 'Народмон' : 'Ручная',
        value,
      })),
    },
  ];
  return sections.filter(({ items }) => items.length > 0);
}
