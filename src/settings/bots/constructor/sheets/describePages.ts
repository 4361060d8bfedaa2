/*
 * Turns the stack of open sheet pages into one line of text, with up to two parts for each page:
 * the list it enters and the number of its question. Parts that don't apply are false and are
 * dropped before joining.
 */
import { quoteName } from '@/core/community/communityNames';
import type { BotConfigV2 } from '@/records/bot/bot';
import { findScenario, jumpTarget } from '../editBot';
import type { SheetPage } from './useBotSheet';

/** The way to the open page, such as "Цены › Вопрос 1 › Если «Дом»". */
export const describePages = (config: BotConfigV2, pages: readonly SheetPage[]): string =>
  pages
    .flatMap(({ scenarioId, stepId }, index) => {
      const scenario = findScenario(config, scenarioId);
      // A missing scenario or step gives -1 + 1 = 0, which adds no number; the third step has
      // index 2 and reads as 3.
      const number = (scenario?.steps.findIndex(({ id }) => id === stepId) ?? -1) + 1;
      // The first page has no predecessor, so it counts as new. A question opened from its own
      // list adds only its number.
      const isNewScenario = pages[index - 1]?.scenarioId !== scenarioId;
      return [
        isNewScenario && (findOptionTo(config, scenarioId) ?? scenario?.label ?? 'Вопросы'),
        number > 0 && `Вопрос ${number}`,
      ];
    })
    .filter(Boolean)
    .join(' › ');

function findOptionTo({ scenarios }: BotConfigV2, listId: string): string | undefined {
  const options = scenarios.flatMap(({ steps }) => steps.flatMap(({ options }) => options ?? []));
  // If several options lead to the same list, the first in scenario order names it.
  const option = options.find((each) => jumpTarget(each) === listId);
  return option && `Если ${quoteName(option.label)}`;
}
