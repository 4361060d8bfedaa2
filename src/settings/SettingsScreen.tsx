import { type PropsWithChildren, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { onSettingsTab, type SettingsTabKey } from '@/navigation/buses';
import { createLeaveQuestions, LeaveQuestionsProvider } from '@/navigation/leaveQuestion';
import { ParsersScreen } from '@/parsers/screen/ParsersScreen';
import { TrashScreen } from '@/trash/TrashScreen';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { BackFallback } from '@/ui/layout/BackFallback';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { SettingsFormProvider, useSettingsForm } from './form/SettingsFormProvider';
import { SettingsHub } from './hub/SettingsHub';
import { requestedPage } from './requestedPage';
import type { SettingsPage, SettingsRequest } from './SettingsPage';

const tabs = [
  { key: 'parsers', label: 'Парсеры' },
  { key: 'settings', label: 'Настройки' },
  { key: 'trash', label: 'Корзина' },
] as const satisfies readonly { key: SettingsTabKey; label: string }[];

type TabKey = (typeof tabs)[number]['key'];

/** The tab "Ещё". */
export function SettingsScreen() {
  return (
    <SettingsFormProvider>
      <SettingsTab />
    </SettingsFormProvider>
  );
}

function SettingsTab() {
  const { isLoading, ready } = useSettingsForm();
  const [tab, setTab] = useState<TabKey>('settings');
  const [opened, setOpened] = useState<{ page: SettingsPage; request?: SettingsRequest }>();
  const hubPlace = useRef(0);
  /** Those of forms that keep their own edits; nothing is asked for the edits of the settings form. */
  const [questions] = useState(createLeaveQuestions);

  useEffect(
    () =>
      onSettingsTab((asked) => {
        const page = requestedPage(asked);
        const next = tabs.find(({ key }) => key === (page ? 'settings' : asked.tab));
        if (!next) return;
        questions.ask(() => {
          setTab(next.key);
          setOpened(page);
        });
      }),
    [questions],
  );

  if (isLoading) return <SettingsSkeleton />;
  const page = opened && (ready || opened.page.isIndependent) ? opened.page : undefined;
  const areParsersShown = tab === 'parsers' && !page;
  return (
    <View style={styles.fill}>
      <BackFallback onBack={page || tab === 'settings' ? undefined : () => setTab('settings')} />
      {page ? (
        <LeaveQuestionsProvider value={questions}>
          <page.Screen
            title={page.title}
            request={opened?.request}
            onBack={() => setOpened(undefined)}
          />
        </LeaveQuestionsProvider>
      ) : (
        <>
          <SecondaryTabBar tabs={tabs} activeKey={tab} onChange={setTab} />
          {tab === 'trash' && <TrashScreen />}
          {tab === 'settings' && (
            <SettingsHub place={hubPlace} onOpen={(next) => setOpened({ page: next })} />
          )}
        </>
      )}
      <Kept isShown={areParsersShown}>
        <ParsersScreen />
      </Kept>
    </View>
  );
}

/** Holds what is being typed in it while something else has its place; made when it is first shown. */
function Kept({ isShown, children }: PropsWithChildren<{ isShown: boolean }>) {
  const [wasShown, setWasShown] = useState(isShown);
  if (isShown && !wasShown) setWasShown(true);
  if (!wasShown) return null;
  return (
    <View style={isShown ? styles.fill : styles.away}>
      <BackHandlerScope active={isShown}>{children}</BackHandlerScope>
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, away: { display: 'none' } });
