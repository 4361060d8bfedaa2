/*
 * Tests when the composer opens and when leaving needs consent, with the real hooks on a real
 * navigation provider and tab store. `openGarage` renders them together, and a rerender with
 * `checking` false plays the moment when the communities are known. The question lists belong to
 * their module and outlive a test, so whoever adds a question calls the returned function at the
 * end.
 */
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { PERSONAL_SCOPE } from '@/garage/data/scope/garageScope';
import type { GarageScopeSelection } from '@/garage/data/scope/useGarageScopeSelection';
import type { LeaveQuestion } from '@/navigation/leaveQuestion';
import { TabNavigationProvider, useTabNavigation } from '@/navigation/TabNavigationContext';
import { GarageItemSchema } from '@/records/posts/garage';
import { GarageTabProvider, useGarageTabStore } from '../garageTabState';
import { composerQuestions, editorQuestions } from './leaveQuestions';
import { useLeaveEditors } from './useLeaveEditors';
import { useNewRecord } from './useNewRecord';

/**
 * The garage is the active tab throughout; a postponed touch on «+» opens the composer only then.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <TabNavigationProvider activeTabKey="garage" goToTab={() => {}} setSwipeEnabled={() => {}}>
    <GarageTabProvider>{children}</GarageTabProvider>
  </TabNavigationProvider>
);

/**
 * Holds just what these paths need, hence the cast. `hasLoadFailed` stays undefined, so readiness
 * hangs on `checking` alone, and the selected id lets the composer open without asking for a
 * community.
 */
const selection = (checking: boolean) =>
  ({
    checking,
    selectedId: 'personal:1',
    scope: PERSONAL_SCOPE,
    groups: [],
    selectGroup: () => {},
  }) as unknown as GarageScopeSelection;

async function openGarage(checking = false) {
  const garage = await renderHook(
    (props: { checking: boolean }) => ({
      startNewRecord: useNewRecord(selection(props.checking)).onCreate,
      closeEditors: useLeaveEditors().closeEditors,
      navigation: useTabNavigation(),
      tab: useGarageTabStore(),
    }),
    { wrapper, initialProps: { checking } },
  );
  const { tab } = garage.result.current;
  return {
    ...garage,
    tab,
    // The async `act` lets the effect that consumes the draft run before the test goes on.
    hand: (text: string) =>
      act(async () => garage.result.current.navigation.setPendingDraft({ text })),
    written: () => tab.getState().composer?.draft?.text,
  };
}

/** An editor that asks, and the agreement to leave it. */
function unsaved() {
  let agree = () => {};
  // Returning true holds the leave back; it happens when `agree` calls the saved function.
  const question: LeaveQuestion = (leave) => {
    agree = leave;
    return true;
  };
  return { question, agree: () => act(async () => agree()) };
}

test('a post handed over waits for the choice of the community, then opens', async () => {
  const { hand, written, rerender } = await openGarage(true);
  // The draft names no garage, so it counts as one for the user's own, which is also the scope
  // shown.
  await hand('Из ленты');
  expect(written()).toBeUndefined();
  await rerender({ checking: false });
  expect(written()).toBe('Из ленты');
});

test('a touch on «+» that comes before the communities opens the composer once they are there', async () => {
  const { result, rerender, tab } = await openGarage(true);
  await act(async () => result.current.startNewRecord());
  expect(tab.getState().composer).toBeNull();
  await rerender({ checking: false });
  // The touch waited as a blank pending draft, and a blank one opens as `undefined`. The key comes
  // from a counter shared by all tests, so its value isn't fixed.
  expect(tab.getState().composer).toEqual({ key: expect.any(Number), draft: undefined });
});

test('nothing replaces a composer with unsaved text unless the user agrees', async () => {
  const { hand, written, result, tab } = await openGarage();
  await hand('Первый');
  const { question, agree } = unsaved();
  const close = composerQuestions.add(question);

  await hand('Второй');
  // A second request while the first still waits. Each question overwrites `agree`, so the consent
  // goes to this one and «Второй» never opens.
  await act(async () => result.current.startNewRecord('2030-01-01'));
  expect(written()).toBe('Первый');
  await agree();
  // Noon is proposed as long as the day lies ahead of the service clock.
  expect(tab.getState().composer?.draft?.scheduledAt).toBe('2030-01-01T12:00:00');
  close();
});

test('a touch on the shown tab closes an editor only with its consent', async () => {
  const { result, tab } = await openGarage();
  const id = '01890000-0000-7000-8000-000000000001';
  const editingItem = GarageItemSchema.parse({ id, post_id: id });
  await act(async () => tab.setState({ editingItem }));
  const { question, agree } = unsaved();
  const close = editorQuestions.add(question);

  // No composer is open, so this reaches the question instead of returning early.
  result.current.closeEditors();
  expect(tab.getState().editingItem).toBe(editingItem);
  await agree();
  expect(tab.getState().editingItem).toBeNull();
  close();
});
