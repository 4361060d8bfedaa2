/*
 * Lets the user choose what happens to the answers of one scenario, and edit the text that ends
 * it. The rows are derived from the scenario prop, and a press sends a change of the bot through
 * edit from the editing context. The link and the final text are written by BotConstructorField,
 * under paths that begin with the scenario's id.
 */
import { StyleSheet, View } from 'react-native';
import type { BotOutcomeKind, BotScenario } from '@/records/bot/botScenario';
import { normalizeVkLink } from '@/records/bot/botTexts';
import { getKnown } from '@/records/recordReader';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { useBotEditing } from '../botEditing';
import { OUTCOMES, UNKNOWN_OUTCOME } from '../botTables';
import { patchScenario } from '../editBot';
import { BotConstructorField } from './BotConstructorField';

/** Where the answers of a button go, and what the bot says at the end. */
export function BotOutcomeEditor({ scenario }: { scenario: BotScenario }) {
  const { edit, issues } = useBotEditing();
  const { id, template, in_menu, steps, outcome } = scenario;
  const path = `scenarios.${id}`;
  const isAd = template === 'ad';
  // An ad offers one kind only. A stored kind that isn't in this list leaves no row chosen.
  const kinds: BotOutcomeKind[] = isAd ? ['garage'] : ['garage', 'admin', 'suggest', 'topic'];
  // With two steps, or outside the menu, 'topic' and 'suggest' are disabled while 'garage' and
  // 'admin' stay open. A row whose kind is already stored stays enabled even then, because its
  // disabled prop also compares the kind with the outcome.
  const losesAnswers = (kind: BotOutcomeKind) =>
    (kind === 'suggest' || kind === 'topic') && (steps.length > 0 || !in_menu);
  const choose = (kind: BotOutcomeKind) =>
    edit((bot) => {
      // The outcome is replaced as a whole, so the link has to be carried over. Pressing 'topic'
      // while it is already chosen keeps the link; going from 'topic' to 'garage' stores null.
      const link = kind === 'topic' ? outcome.link : null;
      return patchScenario(bot, id, { outcome: { kind, link } });
    });
  // A problem with the kind belongs to no text field, so it is looked up here and shown under the
  // rows. Problems with the link or the final text are shown by their own fields.
  const problem = issues.find(({ field }) => field === `${path}.outcome.kind`);

  return (
    <View style={styles.section}>
      <View>
        <AppText variant="note" weight="medium" tone="sub">
          Что будет с ответами
        </AppText>
        {kinds.map((kind) => (
          <AppRow
            key={kind}
            nested
            title={OUTCOMES[kind]}
            titleLines={0}
            subtitle={
              losesAnswers(kind)
                ? 'Только для кнопки без вопросов — иначе ответы пропадут'
                : hints[isAd ? 'ad' : kind]
            }
            subtitleLines={0}
            isChosen={kind === outcome.kind}
            disabled={losesAnswers(kind) && kind !== outcome.kind}
            onPress={() => choose(kind)}
          />
        ))}
        {!getKnown(OUTCOMES, outcome.kind) && (
          <AppText variant="note" tone="sub">
            {UNKNOWN_OUTCOME}
          </AppText>
        )}
        {outcome.kind === 'none' && (
          <AppText variant="note" tone="sub">
            Ответы заданы у кнопок вопросов
          </AppText>
        )}
        {problem && (
          <AppText variant="note" tone="err" accessibilityRole="alert">
            {problem.message}
          </AppText>
        )}
      </View>
      {in_menu && steps.length === 0 && ['garage', 'admin'].includes(outcome.kind) && (
        <AppText variant="note" tone="sub">
          У кнопки нет вопросов: уведомление придёт вам при каждом нажатии. Чтобы бот только
          отвечал, возьмите шаблон «Частые вопросы»
        </AppText>
      )}
      {outcome.kind === 'topic' && (
        <BotConstructorField
          path={`${path}.outcome.link`}
          label="Ссылка на обсуждение"
          isAddress
          placeholder="vk.com/topic-1234_5678"
          toStored={normalizeVkLink}
        />
      )}
      <BotConstructorField
        path={`${path}.final_text`}
        label="Ответ в конце"
        placeholder="Пусто — обычный ответ бота"
        multiline
        toStored={(text) => (text.trim() ? text : null)}
      />
    </View>
  );
}

/**
 * A kind without an entry gets no subtitle. The key 'ad' is a template and not a kind: an ad's
 * single 'garage' row takes its hint from there, while other scenarios show none for 'garage'.
 */
const hints: Partial<Record<BotOutcomeKind | 'ad', string>> = {
  admin: 'Ответы придут вам в диалог',
  ad: 'Реклама сохраняется в Гараж для маркировки',
};

const styles = StyleSheet.create({ section: { gap: Spacing.md } });
