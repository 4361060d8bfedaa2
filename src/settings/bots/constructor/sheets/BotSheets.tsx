/*
 * Provides the function that opens a sheet, and renders that one sheet with either a stack of
 * question pages or the texts of a message. Edits change a copy held by the sheet: finish passes
 * it on, while close gives it up. The issues on screen are computed from a delayed copy, so the
 * ways that finish a sheet of questions check the newest one again.
 */
import { createContext, type ReactNode, use, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { BotConfigV2 } from '@/records/bot/bot';
import { type BotIssue, issueLocation, localIssues } from '@/records/bot/botIssues';
import type { BotReply } from '@/records/bot/botScenario';
import { askToDiscard } from '@/ui/form/useLeaveGuard';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsFieldScrollContext, useFieldScroll } from '@/ui/settings/useFieldScroll';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { Spacing } from '@/ui/tokens';
import { useDebouncedValue } from '@/ui/useDebouncedValue';
import { BotFlowContext, useBotFlow } from '../../data/botFlow';
import { BotEditingProvider } from '../botEditing';
import { findScenario, jumpTarget } from '../editBot';
import { findIssuesBelow, hasField, ISSUES_DELAY_MS } from '../issuePlaces';
import { BotMessageSheet } from './BotMessageSheet';
import { BotStepSheet } from './BotStepSheet';
import { type BotSheet, type OpenSheet, type SheetPage, useBotSheet } from './useBotSheet';

/**
 * The default does nothing: outside BotSheets the opener can be called, but no sheet appears.
 */
const OpenSheetContext = createContext<OpenSheet>(() => {});

/** Opens a sheet that edits questions, or the texts of a message. */
export const useOpenBotSheet = () => use(OpenSheetContext);

type Props = {
  groupId: string;
  /** What the service has refused. */
  issue?: BotIssue;
  /** The edits of a sheet have reached the form. */
  onEdited: () => void;
  children: ReactNode;
};

/** Holds the sheets of the constructor and of the test dialogue, of which one is open at a time. */
export function BotSheets({ groupId, issue, onEdited, children }: Props) {
  const flow = useBotFlow();
  // One Map for the whole life of this component, shared by the sheets opened one after another.
  // It has no setter, so changing its content renders nothing.
  const [replies] = useState(() => new Map<string, BotReply>());
  const { sheet, open, update, edit, finish, close } = useBotSheet(groupId, onEdited);
  // Lags behind the typing by ISSUES_DELAY_MS. The word 'closed' stands for having no sheet, in
  // which case nothing is checked.
  const copy = useDebouncedValue<BotConfigV2 | 'closed'>(sheet?.copy ?? 'closed', ISSUES_DELAY_MS);
  // Holds local issues only. What the service refused is added further down for the fields, and
  // only while the copy is still the base object itself, so it neither outlives an edit nor
  // disables the final button.
  const issues = copy === 'closed' ? [] : localIssues(copy);
  const blocking = sheet ? findBlocking(sheet, issues) : [];
  // Compared by content, so typing something and taking it back by hand doesn't raise the question
  // about lost edits.
  const isChanged = sheet !== null && !isDeepEqual(sheet.base, sheet.copy);

  // Puts a page on top of the stack, and does nothing for the sheet of a message. The focus is
  // overwritten even when no field is given, so that an earlier request can't act on the new page.
  const openPage = (page: SheetPage, field?: string) =>
    update((now) =>
      'pages' in now
        ? { ...now, pages: [...now.pages, page], focus: field ? { field } : undefined }
        : now,
    );
  // Both callers make sure that there are at least two pages, so the stack never becomes empty
  // here.
  const goBack = () =>
    update((now) => ('pages' in now ? { ...now, pages: now.pages.slice(0, -1) } : now));

  /** Checks the newest copy, which the issues on screen may not know yet. */
  function finishIfValid(now: BotSheet) {
    // The button may still look enabled just after an error was typed, since its state comes from
    // the delayed issues. This second check keeps such a copy from being finished and moves the
    // focus to the first problem.
    const [first] = findBlocking(now, localIssues(now.copy));
    if (!first) return finish(now);
    update((sheet) => ({ ...sheet, focus: { field: first.field } }));
  }

  // Back has three outcomes: it leaves a nested page, finishes the sheet when nothing blocks it,
  // or asks before the edits are dropped. The order matters, because an error on a nested page
  // mustn't keep the user from returning to the page before it.
  function pressBack(now: BotSheet) {
    if ('pages' in now && now.pages.length > 1) return goBack();
    if (findBlocking(now, localIssues(now.copy)).length === 0) return finish(now);
    askToDiscard(close, {
      title: 'Есть ошибка в вопросах',
      message: 'Правки этой кнопки не сохранятся. Закрыть?',
      leave: 'Не сохранять',
    });
  }

  return (
    <OpenSheetContext value={open}>
      {children}
      <ValueSheet
        value={sheet}
        onClose={close}
        snapPoints={['95%']}
        scrollable={false}
        leaveQuestion={isChanged ? (leave) => askToDiscard(leave, ONLY_THIS) : undefined}
        onBackPress={() => sheet && pressBack(sheet)}
      >
        {(shown) => (
          // A sheet is rendered outside the providers of the component that opens it.
          <BotFlowContext value={flow}>
            <BotEditingProvider
              value={{
                config: shown.copy,
                edit,
                replies,
                issues: issue && shown.copy === shown.base ? [issue, ...issues] : issues,
                focus: shown.focus,
                // The request has to be cleared once a field has taken it; otherwise the same
                // field would grab the focus again when it is mounted anew.
                onFocused: () => update((now) => ({ ...now, focus: undefined })),
              }}
            >
              <View style={styles.sheet}>
                <AppText variant="heading" accessibilityRole="header">
                  {'pages' in shown ? describePages(shown.copy, shown.pages) : 'Изменить текст'}
                </AppText>
                <Page key={'pages' in shown ? shown.pages.length : 'message'}>
                  {'pages' in shown ? (
                    <>
                      {shown.pages.length > 1 && (
                        <AppButton title="◀ К вопросу" variant="secondary" onPress={goBack} />
                      )}
                      <HiddenIssue sheet={shown} issues={blocking} onShow={openPage} />
                      <BotStepSheet page={shown.pages.at(-1) as SheetPage} onOpenPage={openPage} />
                    </>
                  ) : (
                    <BotMessageSheet
                      message={shown.message}
                      onReset={(change) => finish({ ...shown, copy: change(shown.copy) })}
                    />
                  )}
                </Page>
                <AppButton
                  title="Готово"
                  disabled={blocking.length > 0}
                  onPress={() => finishIfValid(shown)}
                />
              </View>
            </BotEditingProvider>
          </BotFlowContext>
        )}
      </ValueSheet>
    </OpenSheetContext>
  );
}

const ONLY_THIS = { message: 'Введённое в этом окне будет потеряно. Выйти?' };

/** The issues that the edits of the sheet would bring into the form. */
function findBlocking(sheet: BotSheet, issues: readonly BotIssue[]): BotIssue[] {
  // The first page and not the open one: it names the scenario that the sheet began with, and
  // findIssuesBelow adds the lists it leads to. The sheet of a message has no pages, so nothing
  // blocks it.
  const [first] = 'pages' in sheet ? sheet.pages : [];
  return first ? findIssuesBelow(sheet.copy, first.scenarioId, issues) : [];
}

/** Leads to the first issue that the open page doesn't show. */
function HiddenIssue({
  sheet: { copy, ...sheet },
  issues,
  onShow,
}: {
  sheet: BotSheet;
  issues: readonly BotIssue[];
  onShow: (page: SheetPage, field: string) => void;
}) {
  const page = 'pages' in sheet ? sheet.pages.at(-1) : undefined;
  // Looks for an issue whose input isn't on the open page. Without a page no issue matches, and
  // nothing is rendered.
  const hidden = issues.find(({ field }) => page && !hasField(copy, page, field));
  const place = hidden && issueLocation(copy, hidden);
  if (!hidden || !place) return null;
  // An issue that belongs to no scenario has no target, so only its description is shown. The
  // button is also left out when the target is the open page, which would otherwise be stacked on
  // itself.
  const target = place.scenario && { scenarioId: place.scenario.id, stepId: place.step?.id };
  return (
    <View style={styles.issue}>
      <AppText tone="err" accessibilityRole="alert">
        {place.description}
      </AppText>
      {target && !isDeepEqual(target, page) && (
        <AppButton
          title="Показать вопрос с ошибкой"
          variant="secondary"
          onPress={() => onShow(target, hidden.field)}
        />
      )}
    </View>
  );
}

/** The scrolling part of the sheet. */
function Page({ children }: { children: ReactNode }) {
  // BotSheets gives this component the number of pages as its key, so opening or leaving a page
  // mounts it anew, with a fresh scroll area.
  const { scrollRef, contentRef, scrollToField, onContentSizeChange } = useFieldScroll();
  return (
    <SettingsFieldScrollContext value={scrollToField}>
      <ScrollView
        ref={scrollRef}
        style={styles.scroll}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        onContentSizeChange={onContentSizeChange}
      >
        <View ref={contentRef} collapsable={false} style={styles.content}>
          {children}
        </View>
      </ScrollView>
    </SettingsFieldScrollContext>
  );
}

/** The way to the open page, such as "Цены › Вопрос 1 › Если «Дом»". */
const describePages = (config: BotConfigV2, pages: readonly SheetPage[]): string =>
  pages
    .flatMap(({ scenarioId, stepId }, index) => {
      const scenario = findScenario(config, scenarioId);
      // A missing step and a missing scenario both give -1 and so 0, which adds no question to the
      // title; a step at index 2 gives 3.
      const number = (scenario?.steps.findIndex(({ id }) => id === stepId) ?? -1) + 1;
      // Consecutive pages of one scenario name it once. The first page has no page before it and
      // is therefore named.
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
  // If several options lead to the same list, the first one found names it. Without any, the
  // caller falls back to the label of the scenario.
  const option = options.find((each) => jumpTarget(each) === listId);
  return option && `Если ${quoteName(option.label)}`;
}

const styles = StyleSheet.create({
  sheet: { flex: 1, gap: Spacing.md },
  scroll: { flex: 1 },
  content: { gap: Spacing.lg, paddingBottom: Spacing.lg },
  issue: { gap: Spacing.sm },
});
