/*
 * Edits a scenario's own privacy notice and shows the usual text as the fallback while there is
 * none. That text is taken from the flow hint for the same path, then from the `ad` template, then
 * left empty. Resetting writes `null` into the scenario through `edit`, which hides the reset
 * button again.
 */
import { useQuery } from '@tanstack/react-query';
import { View } from 'react-native';
import type { BotScenario } from '@/records/bot/botScenario';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { useBotFlow } from '../../data/botFlow';
import { botTemplatesQuery } from '../../data/botRequests';
import { useBotEditing } from '../botEditing';
import { patchScenario } from '../editBot';
import { BotConstructorField } from '../fields/BotConstructorField';

/** The notice on personal data that an advertiser gets; without one of its own the bot uses the service's. */
export function PrivacyNotice({ scenario }: { scenario: BotScenario }) {
  const { edit } = useBotEditing();
  const { flow } = useBotFlow();
  const path = `scenarios.${scenario.id}.privacy_notice`;
  const hint = flow?.fields[path];
  const known = hint?.default_value || hint?.preview_text;
  // The templates are needed only where the hint has neither a default nor a preview text. If this
  // request fails, the fallback is empty and a link offers to repeat it.
  const templates = useQuery({ ...botTemplatesQuery, enabled: !known });
  // Stays undefined until the templates have loaded, hence the optional access in the fallback.
  const template = templates.data?.find(({ template }) => template === 'ad');
  return (
    <>
      <AppText variant="note" tone="sub">
        Варианты рекламодателя задаются правилами маркировки
      </AppText>
      <BotConstructorField
        path={path}
        label="Уведомление об обработке данных"
        fallback={known || template?.privacy_notice || ''}
        multiline
      />
      {templates.error && !templates.isFetching && (
        <View>
          <AppText variant="note" tone="err" accessibilityRole="alert">
            Не удалось загрузить обычный текст уведомления
          </AppText>
          <AppLink title="Повторить уведомление" onPress={() => void templates.refetch()} />
        </View>
      )}
      {scenario.privacy_notice !== null && (
        <AppButton
          title="Вернуть как было"
          variant="secondary"
          onPress={() => edit((bot) => patchScenario(bot, scenario.id, { privacy_notice: null }))}
        />
      )}
    </>
  );
}
