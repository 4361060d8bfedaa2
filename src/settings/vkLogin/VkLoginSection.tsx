import { Linking } from 'react-native';
import { useVkLogin } from '@/connect/login/useVkLogin';
import { VkAccountCard } from '@/connect/login/VkAccountCard';
import { VkLoginStatusBlock } from '@/connect/login/VkLoginStatusBlock';
import {
  AUTO_REFRESH_TEXT,
  BUTTON_DISCONNECT,
  BUTTON_LOGIN,
  BUTTON_OPEN_VK,
  BUTTON_SWITCH_ACCOUNT,
  LOGIN_STATE_TEXTS,
} from '@/connect/login/vkLoginTexts';
import { groupNames } from '@/core/community/communityNames';
import { logFailure } from '@/core/errors/localLog';
import { VK_HOME_URL } from '@/core/vkHosts';
import { vkAuthState } from '@/core/vkSetup/vkAuthState';
import { SupportLink } from '@/support/SupportLink';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { useVkDisconnect } from './useVkDisconnect';

/** Connects, changes and disconnects the user's own VK page. */
export function VkLoginSection() {
  const { settings } = useSettingsForm();
  const login = useVkLogin();
  const { isDisconnecting, askToDisconnect } = useVkDisconnect(login.reset);

  const isRunning = login.phase === 'opening' || login.phase === 'waiting';
  const stored = vkAuthState(settings);
  const { text, isBroken } = LOGIN_STATE_TEXTS[stored];
  const page = stored === 'vkid' ? settings?.vk_auth : null;
  const getNames = (ids: readonly string[]) => groupNames(ids, settings?.groups);
  const status = (
    <VkLoginStatusBlock
      state={login}
      groupsWithoutRights={getNames(login.done?.groupsWithoutRights ?? [])}
      onCheck={login.check}
      onCancel={login.cancel}
      onNotMe={login.notMe}
    />
  );

  return (
    <>
      <SectionLabel>Личная страница</SectionLabel>
      <SettingsCard>
        {page ? (
          <>
            {login.phase === 'done' ? (
              status
            ) : (
              <VkAccountCard
                name={page.name}
                photoUrl={page.photo_url}
                scopes={page.scopes}
                groupsWithoutRights={getNames(page.groups_without_rights)}
                subtitle={AUTO_REFRESH_TEXT}
                statsInVk={!page.community_stats}
              />
            )}
            <AppButton
              title={BUTTON_SWITCH_ACCOUNT}
              variant="secondary"
              loading={isRunning}
              disabled={isDisconnecting}
              onPress={login.notMe}
            />
            <AppButton
              title={BUTTON_DISCONNECT}
              variant="danger"
              loading={isDisconnecting}
              disabled={isRunning}
              onPress={askToDisconnect}
            />
            {isRunning && (
              <AppText tone="sub">
                {`Пока вы не вошли с другой страницы, подключена прежняя: ${page.name}.`}
              </AppText>
            )}
            {login.phase !== 'done' && status}
          </>
        ) : (
          <>
            {login.phase !== 'done' && <AppText tone={isBroken ? 'err' : 'sub'}>{text}</AppText>}
            {stored === 'blocked' && (
              <AppButton title={BUTTON_OPEN_VK} variant="secondary" onPress={() => void openVk()} />
            )}
            {login.phase !== 'done' && (
              <AppButton title={BUTTON_LOGIN} loading={isRunning} onPress={login.start} />
            )}
            {status}
            {stored === 'blocked' && (
              <AppText tone="sub">
                Не получается? Напишите <SupportLink />.
              </AppText>
            )}
          </>
        )}
      </SettingsCard>
    </>
  );
}

const openVk = () =>
  Linking.openURL(VK_HOME_URL).catch((error: Error) => logFailure('VK not opened:', error));
