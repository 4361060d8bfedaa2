/*
 * Lays out the app's controls in one long scroll, with sample texts and handlers that do nothing,
 * show a toast or change local state, so that their looks can be compared side by side. Each
 * section keeps its own state, so a press in one doesn't change the values of another. The tab
 * context gets a fixed tab and empty functions, so a request to switch tabs does nothing here. The
 * help overlay and the support sheet are mounted beside the scroll, not inside it.
 */
import Archive from 'lucide-react-native/icons/archive';
import Send from 'lucide-react-native/icons/send';
import Trash from 'lucide-react-native/icons/trash-2';
import Users from 'lucide-react-native/icons/users';
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { HelpOverlay } from '@/help/HelpOverlay';
import { TabNavigationProvider } from '@/navigation/TabNavigationContext';
import { StatusBadge } from '@/post/card/StatusBadge';
import { NavAccentPicker } from '@/settings/appearance/NavAccentPicker';
import { NavbarStylePicker } from '@/settings/appearance/NavbarStylePicker';
import { SupportSheet } from '@/support/SupportSheet';
import { StageRoot } from '@/testing/StageRoot';
import type { Tone } from '@/ui/colors/ink';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { LabelledField } from '@/ui/form/LabelledField';
import { Windows } from '@/ui/KitWindows.stage';
import { AppButton } from '@/ui/kit/AppButton';
import { AppCard } from '@/ui/kit/AppCard';
import { AppCheckbox } from '@/ui/kit/AppCheckbox';
import { AppChip } from '@/ui/kit/AppChip';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppLink } from '@/ui/kit/AppLink';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText, type TextVariant, textStyles } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { CheckMark } from '@/ui/kit/CheckMark';
import { CheckRow } from '@/ui/kit/CheckRow';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { IconButton } from '@/ui/kit/IconButton';
import { MetaText } from '@/ui/kit/MetaText';
import { PressableScale } from '@/ui/kit/PressableScale';
import { SearchField } from '@/ui/kit/SearchField';
import { SecondaryTabBar } from '@/ui/kit/SecondaryTabBar';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { AppBottomSheet, type BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';

/**
 * Value and label are the same word, so the choice in `Buttons` can start as plain 'Баг' and match
 * the first option.
 */
const kinds = ['Баг', 'Идея', 'Вопрос'].map((label) => ({ value: label, label }));
/**
 * Too long for one line on a phone: rows, a check row and a chip use it to show what they do with
 * text that doesn't fit.
 */
const longText =
  'Публикуем каждое утро, кроме выходных и праздничных дней, во всех сообществах этой команды сразу';

/** Every control in every state, to look at: `npm run shot -- src/ui/Kit.stage.tsx --full`. */
export const App = () => (
  <StageRoot>
    <TabNavigationProvider activeTabKey="home" goToTab={() => {}} setSwipeEnabled={() => {}}>
      <Controls />
      <HelpOverlay />
      <SupportSheet />
    </TabNavigationProvider>
  </StageRoot>
);

/**
 * Puts the sections one under another, from the tabs to the action bar. `handled` lets a button
 * take a tap while the keyboard is open; by default the first tap would only close the keyboard,
 * and here fields and buttons share one scroll.
 */
function Controls() {
  const { colors } = useAppTheme();
  return (
    <ScrollView keyboardShouldPersistTaps="handled" style={{ backgroundColor: colors.bg }}>
      <Tabs />
      <Texts />
      <Rows />
      <Checks />
      <Buttons />
      <Fields />
      <Sheets />
      <Windows />
      <Statuses />
      <SectionLabel>Оформление</SectionLabel>
      <NavAccentPicker />
      <NavbarStylePicker />
      <SectionLabel>Загрузка, ошибка, пусто</SectionLabel>
      <ListSkeleton />
      <SettingsSkeleton />
      <EmptyState title="Пока пусто" subtitle="Сохраните пост, и он появится здесь" />
      <ErrorBanner message="Нет связи с сервером. Проверьте интернет." onRetry={() => {}} />
      <Actions />
    </ScrollView>
  );
}

function Texts() {
  // Taken from the style table, so a variant added there appears here by itself. The cast is
  // needed because `Object.keys` is typed as `string[]`.
  const variants = Object.keys(textStyles) as TextVariant[];
  // Written by hand: the type rejects a wrong name but doesn't notice a missing one, so a new tone
  // has to be added here as well.
  const tones: Tone[] = ['text', 'sub', 'accent', 'err', 'ok', 'warn', 'dim'];
  return (
    <View style={styles.stack}>
      {variants.map((variant) => (
        <AppText
          key={variant}
          variant={variant}
        >{`${variant}: Пост в VK выйдет завтра в 11:00`}</AppText>
      ))}
      <View style={styles.line}>
        {tones.map((tone) => (
          <View key={tone} style={styles.line}>
            <AppIcon icon={Send} tone={tone} />
            <AppText tone={tone}>{tone}</AppText>
          </View>
        ))}
      </View>
      <View style={styles.line}>
        <AppLink title="Сменить" onPress={() => {}} />
        <AppLink title="Стереть" tone="err" onPress={() => {}} />
        <IconButton icon={Users} label="Люди" onPress={() => {}} />
        <IconButton icon={Archive} label="Архив" disabled onPress={() => {}} />
        <IconButton icon={Trash} label="Стираем" busy onPress={() => {}} />
      </View>
    </View>
  );
}

function Tabs() {
  const [tab, setTab] = useState('all');
  // The badges cover a small number, a three-digit one, zero and none at all, and the labels
  // differ in length to try the bar's width.
  const tabs = [
    { key: 'all', label: 'Все', badge: 3 },
    { key: 'mine', label: 'Мои', badge: 128 },
    { key: 'late', label: 'Отложенные', badge: 0 },
    { key: 'failed', label: 'С ошибкой' },
    { key: 'archive', label: 'Архив' },
  ];
  return <SecondaryTabBar tabs={tabs} activeKey={tab} onChange={setTab} />;
}

function Rows() {
  // Two toggles share this value in opposite senses. Turning on the second calls its handler with
  // `true`, which stores `false`, so the second shows on and the first goes off. The disabled
  // toggle has a fixed value and ignores this state.
  const [isOn, setIsOn] = useState(true);
  const people = <AppIcon icon={Users} size="md" tone="text" />;
  return (
    <>
      <SectionLabel topic="groups">Группы VK</SectionLabel>
      <AppGroup>
        <AppRow title="Строка без действия" right={<StatusBadge status="sent" />} />
        <AppRow
          title="Сообщества команды"
          subtitle="3 сообщества, 12 редакторов"
          left={people}
          hasChevron
          onPress={() => toast.info('Строка нажата')}
        />
        <AppRow title={longText} subtitle={longText} hasChevron onPress={() => {}} />
        <AppRow title="Недоступная строка" subtitle="Нужен вход" disabled onPress={() => {}} />
        <AppToggle title="Подпись автора" value={isOn} onValueChange={setIsOn} topic="groups" />
        <AppToggle
          title="Без уведомлений"
          subtitle="Подписчики не получат уведомление о посте"
          value={!isOn}
          onValueChange={(next) => setIsOn(!next)}
        />
        <AppToggle title="Недоступный переключатель" value disabled onValueChange={() => {}} />
      </AppGroup>
      <MetaText>Обновлено сегодня в 12:40</MetaText>
    </>
  );
}

/**
 * Checkboxes and check rows run on one value, some of them showing its opposite, so a single press
 * makes the checked and unchecked looks change places. The disabled row and the mark nested in the
 * long row stay checked, though a press on that mark still flips the others.
 */
function Checks() {
  const [isChecked, setIsChecked] = useState(true);
  const toggle = () => setIsChecked(!isChecked);
  return (
    <>
      <SectionLabel>Отметки</SectionLabel>
      <AppGroup>
        <AppCheckbox label="Пост" subtitle="На стене" checked={isChecked} onToggle={toggle} />
        <AppCheckbox label="История" checked={!isChecked} onToggle={toggle} />
        <View style={styles.padded}>
          <CheckRow label="Закрепить" checked={isChecked} onToggle={toggle} topic="pinned" />
          <CheckRow
            label={longText}
            checked={!isChecked}
            onToggle={toggle}
            right={<CheckMark checked onToggle={toggle} accessibilityLabel="Отметка" />}
          />
          <CheckRow label="Недоступно" checked disabled showSeparator={false} onToggle={toggle} />
        </View>
      </AppGroup>
    </>
  );
}

function Buttons() {
  const [chip, setChip] = useState('Баг');
  // The loading and disabled buttons get this handler too: a toast after pressing one would show
  // that the press came through.
  const notify = () => toast.success('Сохранено');
  const fail = () => toast.error('Не удалось опубликовать. Напишите в поддержку');
  return (
    <View style={styles.stack}>
      <AppButton title="Опубликовать" onPress={notify} />
      <AppButton title="Отложить" variant="secondary" onPress={notify} />
      <AppButton title="Удалить" variant="danger" onPress={fail} />
      <AppButton title="Публикуем" loading onPress={notify} />
      <AppButton title="Недоступно" disabled onPress={notify} />
      <AppButton title="Недоступно" variant="secondary" disabled onPress={notify} />
      <View style={styles.line}>
        <AppButton title="По ширине" fullWidth={false} onPress={notify} />
        <AppButton title="Ждём" variant="secondary" fullWidth={false} loading onPress={notify} />
      </View>
      <ChipChoice options={kinds} chosen={chip} onChoose={setChip} />
      <PressableScale haptic="light" accessibilityRole="button" onPress={notify}>
        <AppCard>
          <AppText>Карточка, которая под пальцем сжимается</AppText>
        </AppCard>
      </PressableScale>
      <View style={styles.line}>
        <AppChip icon={Users} label={longText} maxWidth={200} active onPress={() => {}} />
        <AppChip label="Нельзя" active={false} disabled onPress={() => {}} />
      </View>
    </View>
  );
}

/**
 * Two ways of holding text stand side by side. The search and the address are controlled: what is
 * typed goes to state and comes back as the value. The other inputs get a starting text or none
 * and keep what is typed themselves, so nothing here can read it.
 */
function Fields() {
  const [query, setQuery] = useState('');
  const [address, setAddress] = useState('');
  return (
    <>
      <View style={styles.stack}>
        <SearchField
          label="Поиск по постам"
          query={query}
          onChange={setQuery}
          onSubmit={() => {}}
        />
        <AppInput defaultValue="Уже набранный текст" />
        <AppInput defaultValue="Пока сохраняется" editable={false} />
        <AppCard outline="warn">
          <LabelledField
            label="Адрес"
            placeholder="https://vk.com/..."
            hint="Группа или страница"
            max={255}
            paste
            nothingText="Скопируйте ссылку"
            value={address}
            onChangeText={setAddress}
          />
        </AppCard>
      </View>
      <AppGroup>
        <View style={[styles.stack, styles.inCard]}>
          <AppInput nested placeholder="Ключ сообщества" secureTextEntry defaultValue="ключ" />
          <AppInput nested multiline numberOfLines={3} placeholder="Опишите идею" />
        </View>
      </AppGroup>
    </>
  );
}

/**
 * Sheets are opened and closed through refs rather than state. The menu sheet presents the busy
 * one without dismissing itself first, which tries one sheet opening while another is still up.
 */
function Sheets() {
  // Null until the sheet has mounted, hence the `?.` at each call.
  const menu = useRef<BottomSheetHandle>(null);
  const busy = useRef<BottomSheetHandle>(null);
  // Starts true, so the busy sheet first opens with `dismissible` false. Its button only clears
  // the flag and doesn't dismiss the sheet. Nothing sets the flag back, so later openings are
  // dismissible from the start.
  const [isBusy, setIsBusy] = useState(true);
  return (
    <View style={styles.stack}>
      <AppButton title="Открыть лист" variant="secondary" onPress={() => menu.current?.present()} />
      <AppBottomSheet ref={menu} snapPoints={['50%', '85%']}>
        <AppText variant="heading">Что сделать с постом?</AppText>
        <AppRow nested title="Копировать ссылку" onPress={() => menu.current?.dismiss()} />
        <AppRow nested title="Открыть занятый лист" onPress={() => busy.current?.present()} />
        <AppInput nested placeholder="Поле в листе" />
      </AppBottomSheet>
      <AppBottomSheet
        ref={busy}
        snapPoints={['40%']}
        dismissible={!isBusy}
        topBar={<AppText variant="heading">Публикуем</AppText>}
      >
        <AppButton title="Закончить работу" onPress={() => setIsBusy(false)} />
      </AppBottomSheet>
    </View>
  );
}

function Statuses() {
  // One string, split at single spaces into ten names. Each name is also the React key, so it must
  // occur once, and a double space would add an empty status.
  const statuses =
    'pending queued scheduled sent failed deleted_from_vk vk_managed vk_suggested vk_postponed draft';
  return (
    <View style={[styles.stack, styles.line]}>
      {statuses.split(' ').map((status) => (
        <StatusBadge key={status} status={status} />
      ))}
    </View>
  );
}

/**
 * The bar takes its buttons in two places: the fragment goes in as `secondaryActions`, the send
 * buttons as children. Between them they show the disabled, danger, plain and loading looks.
 */
function Actions() {
  const actions = (
    <>
      <BottomActionButton icon={Archive} label="В архив" disabled onPress={() => {}} />
      <BottomActionButton icon={Trash} label="Удалить" tone="danger" onPress={() => {}} />
    </>
  );
  return (
    <BottomActionBar secondaryActions={actions}>
      <BottomActionButton icon={Send} label="Опубликовать сейчас" onPress={() => {}} />
      <BottomActionButton icon={Send} label="Публикуем" loading onPress={() => {}} />
    </BottomActionBar>
  );
}

/**
 * Order matters where these are combined: in `[stack, inCard]` the later side padding wins, so
 * fields in a card get `Spacing.md` instead of `Spacing.lg`.
 */
const styles = StyleSheet.create({
  padded: { paddingHorizontal: Spacing.lg },
  stack: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
  inCard: { paddingHorizontal: Spacing.md },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
});
