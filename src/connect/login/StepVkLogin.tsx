import { StyleSheet, View } from 'react-native';
import { groupNames } from '@/core/community/communityNames';
import { useSettings } from '@/core/settings/settings';
import { vkAuthState } from '@/core/vkSetup/vkAuthState';
import { SupportLink } from '@/support/SupportLink';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';
import { type StepFrame, StepLayout } from '../StepLayout';
import { useVkLogin } from './useVkLogin';
import { VkAccountCard } from './VkAccountCard';
import { VkLoginHowToCards } from './VkLoginHowToCards';
import { VkLoginStatusBlock } from './VkLoginStatusBlock';
import {
  BUTTON_LOGIN,
  BUTTON_SWITCH_ACCOUNT,
  LEAD,
  LOGGED_IN_AS,
  LOGIN_STATE_TEXTS,
  PREPARE,
  REVOKE_HINT,
} from './vkLoginTexts';

type Props = {
  frame: StepFrame;
  busy: boolean;
  onNext: () => void;
  /** Opens the account's teams, for an editor who was invited to one. */
  onOpenTeam?: () => void;
};

/** The wizard's first step: connects the user's own VK page. */
export function StepVkLogin({ frame, busy, onNext, onOpenTeam }: Props) {
  const { data: settings } = useSettings();
  const login = useVkLogin();
  const { phase, done } = login;
  const isRunning = phase === 'opening' || phase === 'waiting';
  const stored = vkAuthState(settings);
  const { text, isBroken } = LOGIN_STATE_TEXTS[stored];
  // The page connected before stays connected until another one takes its place.
  const keepsStored = !isRunning && phase !== 'done' && stored !== 'none' && !isBroken;
  const page = keepsStored && stored === 'vkid' ? settings?.vk_auth : null;
  const isReady = phase === 'done' || keepsStored;
  // There is one main button: it starts the login, and after that it continues.
  const next = isReady
    ? { title: 'Далее', onPress: onNext, loading: busy }
    : { title: BUTTON_LOGIN, onPress: login.start, loading: isRunning };

  return (
    <StepLayout {...frame} next={next}>
      <VkLoginStatusBlock
        state={login}
        groupsWithoutRights={groupNames(done?.groupsWithoutRights ?? [], settings?.groups)}
        onCheck={login.check}
        onCancel={login.cancel}
        onNotMe={login.notMe}
      />
      {page && (
        <AppCard outline="ok">
          <VkAccountCard
            name={page.name}
            photoUrl={page.photo_url}
            scopes={page.scopes}
            groupsWithoutRights={groupNames(page.groups_without_rights, settings?.groups)}
            title={`${LOGGED_IN_AS} ${page.name}`}
          />
          <AppLink title={BUTTON_SWITCH_ACCOUNT} onPress={login.notMe} />
        </AppCard>
      )}
      {phase !== 'done' && !page && (
        <>
          {isBroken ? (
            <AppCard outline="err">
              <AppText>{text}</AppText>
              {stored === 'blocked' && (
                <AppText tone="sub">
                  Не получается? Напишите <SupportLink />.
                </AppText>
              )}
            </AppCard>
          ) : (
            <AppText>{LEAD}</AppText>
          )}
          {keepsStored && (
            <AppButton title={BUTTON_LOGIN} variant="secondary" onPress={login.start} />
          )}
          <AppCard outline="border">
            <AppText variant="heading" accessibilityRole="header" aria-level={2}>
              Приготовьте
            </AppText>
            <AppText>{PREPARE}</AppText>
          </AppCard>
          <AppText variant="heading" accessibilityRole="header" aria-level={2}>
            Что увидите
          </AppText>
          <VkLoginHowToCards />
        </>
      )}
      <AppText variant="note" tone="sub">
        {REVOKE_HINT}
      </AppText>
      {onOpenTeam && <EditorEntry onPress={onOpenTeam} />}
    </StepLayout>
  );
}

/** The way past the VK login for those who were invited to a team. */
function EditorEntry({ onPress }: { onPress: () => void }) {
  return (
    <View>
      <View style={styles.line}>
        <AppLink title="Вход для редакторов" onPress={onPress} />
        <HelpBeacon topic="team_invite" />
      </View>
      <AppText variant="note" tone="sub">
        Вас пригласили в чужую команду — свой ВКонтакте подключать не нужно
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 44 },
});
