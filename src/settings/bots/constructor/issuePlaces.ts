import type { BotConfigV2 } from '@/records/bot/bot';
import { type BotIssue, issueLocation } from '@/records/bot/botIssues';
import { descendants, findMenuButton, findScenario } from './editBot';
import type { SheetPage } from './sheets/useBotSheet';

/** Checking the largest bot takes some 10 ms, several times that on a phone, so it waits for a pause in the typing. */
export const ISSUES_DELAY_MS = 300;

const isAtOrBelow = (field: string, path: string) => `${field}.`.startsWith(`${path}.`);

/** The issues of a button or list, and of all lists that it leads to. */
export function findIssuesBelow(
  config: BotConfigV2,
  scenarioId: string,
  issues: readonly BotIssue[],
): BotIssue[] {
  const ids = [...descendants(config, scenarioId)];
  return issues.filter(({ field }) => ids.some((id) => isAtOrBelow(field, `scenarios.${id}`)));
}

/** Whether a page of the sheet has the input for a field. */
export function hasField(config: BotConfigV2, page: SheetPage, field: string): boolean {
  const path = `scenarios.${page.scenarioId}`;
  if (!page.stepId) {
    return ['outcome.kind', 'outcome.link', 'final_text'].some(
      (name) => field === `${path}.${name}`,
    );
  }
  const steps = findScenario(config, page.scenarioId)?.steps ?? [];
  const step = steps.find(({ id }) => id === page.stepId);
  const stepPath = `${path}.steps.${page.stepId}.`;
  return (
    (field.startsWith(stepPath) && STEP_INPUTS.test(field.slice(stepPath.length))) ||
    (step?.kind === 'ad_type' && field === `${path}.privacy_notice`)
  );
}

const STEP_INPUTS = /^(prompt|options(\.[^.]+\.(label|then\.reply))?)$/;

/** Where the way to an issue leads: to a button of the menu, and from there perhaps to a page of the sheet. */
export function findIssuePlace(config: BotConfigV2, issue: BotIssue) {
  const { scenario, step } = issueLocation(config, issue);
  if (!scenario) return undefined;
  const isNotice = issue.field.endsWith('.privacy_notice');
  const shown = isNotice ? scenario.steps.find(({ kind }) => kind === 'ad_type') : step;
  const page: SheetPage = { scenarioId: scenario.id, stepId: shown?.id };
  return {
    buttonId: (findMenuButton(config, scenario.id) ?? scenario).id,
    page: shown || !scenario.in_menu ? page : undefined,
  };
}
