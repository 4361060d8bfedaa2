/*
 * Shows windows that open over the page, then the rows and cards of settings pages. The post menu
 * and its form each hold the post they were opened for, and null closes them; the date dialog is
 * mounted only while a mode is chosen; the context menu and the image viewer take their state from
 * hooks whose result is spread into them. The actions stay local: they show a toast, wait on a
 * timer, change state or do nothing.
 */
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Clock from 'lucide-react-native/icons/clock';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import Settings from 'lucide-react-native/icons/settings';
import Trash from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { toast } from '@/core/toast';
import { SupportLink } from '@/support/SupportLink';
import { FormSheet } from '@/ui/form/FormSheet';
import { ImageViewer } from '@/ui/ImageViewer';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppInput } from '@/ui/kit/AppInput';
import { AppPress } from '@/ui/kit/AppPress';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { StableDateTimePicker } from '@/ui/StableDateTimePicker';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { HubRow } from '@/ui/settings/HubRow';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { ContextMenu } from '@/ui/sheets/ContextMenu';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { useContextMenu } from '@/ui/sheets/useContextMenu';
import { Spacing } from '@/ui/tokens';
import { useImageViewer } from '@/ui/useImageViewer';

/** Sheets, dialogs and menus, and the cards of settings pages. */
export function Windows() {
  return (
    <>
      <SectionLabel topic="parser_cron">Окна</SectionLabel>
      <AppGroup>
        <MenuRow />
      </AppGroup>
      <View style={styles.stack}>
        <PostSheets />
        <Pictures />
        <Dates />
      </View>
      <SectionLabel>Страницы настроек</SectionLabel>
      <AppGroup>
        <HubRow icon={Settings} title="Строка со счётчиком" badge={5} onPress={() => {}} />
        <HubRow
          icon={Settings}
          title="Строка с ошибками"
          badge={120}
          badgeTone="error"
          topic="team"
          onPress={() => {}}
        />
      </AppGroup>
      <CardOfSettings />
    </>
  );
}

/**
 * The ref sits on a plain `View` around the button. `collapsable={false}` keeps that view on
 * Android, where one used only for layout may be dropped from the native tree and couldn't be
 * measured.
 */
function MenuRow() {
  const { menuRef, openMenu, closeMenu, menuProps } = useContextMenu();
  const choose = (label: string) => {
    closeMenu();
    toast.info(label);
  };
  const items = [
    { label: 'Изменить запись', onPress: () => choose('Изменить запись') },
    { label: 'Стереть запись', onPress: () => choose('Стереть запись'), destructive: true },
  ];
  return (
    <>
      <AppRow
        title="Запись с меню"
        right={
          <View ref={menuRef} collapsable={false}>
            <AppPress onPress={() => openMenu(items)} hitSlop={12} accessibilityLabel="Меню записи">
              <AppIcon icon={Ellipsis} size="md" />
            </AppPress>
          </View>
        }
      />
      <ContextMenu {...menuProps} />
    </>
  );
}

type Post = { name: string };

/**
 * Two sheets in a chain: a button sets `opened` for the menu, and the menu's timer action passes
 * the same post on to `planned` for the form. The states are separate, so closing the menu doesn't
 * clear the post the form is about.
 */
function PostSheets() {
  const [opened, setOpened] = useState<Post | null>(null);
  const [planned, setPlanned] = useState<Post | null>(null);
  const [time, setTime] = useState('');
  return (
    <>
      {['Афиша', 'Погода'].map((name) => (
        <AppButton
          key={name}
          title={`Меню поста «${name}»`}
          variant="secondary"
          onPress={() => setOpened({ name })}
        />
      ))}
      <MenuSheet
        value={opened}
        onClose={() => setOpened(null)}
        title={({ name }) => name}
        actions={(post) => [
          { label: 'Статистика', icon: ChartColumn, subtitle: 'Охват и клики', onPress: () => {} },
          { label: 'Удалить по таймеру', icon: Clock, onPress: () => setPlanned(post) },
          { label: 'Показывать всем', isChosen: true, onPress: () => {} },
          {
            label: 'Удалить пост',
            icon: Trash,
            isDestructive: true,
            question: { title: 'Удалить запись?', yes: 'Удалить' },
            onPress: () => toast.success('Удалено'),
          },
        ]}
      />
      <FormSheet
        value={planned}
        onClose={() => setPlanned(null)}
        title={({ name }) => `Когда удалить «${name}»?`}
        submit="Поставить"
        disabled={!time}
        isChanged={time !== ''}
        onSubmit={async () => {
          // Half a second of waiting gives time to see the busy form, with its input locked.
          await new Promise((resolve) => setTimeout(resolve, 500));
          // Typing this word is the way to see a failed submit. The throw comes before the reset,
          // so the typed text remains for another try.
          if (time === 'вчера') throw new Error('Время удаления должно быть в будущем');
          // An empty text disables submitting again and makes the form count as unchanged.
          setTime('');
        }}
      >
        {(_post, isBusy) => (
          <AppInput
            nested
            placeholder="Например, завтра в 10"
            editable={!isBusy}
            value={time}
            onChangeText={setTime}
          />
        )}
      </FormSheet>
    </>
  );
}

/**
 * Builds a picture without a file or the network: a coloured ground with a white circle in the
 * middle, of radius 225 for a size of 900 by 900. The encoding is needed because the markup
 * contains quotes, spaces and `%`, which can't stand raw in a data URI.
 */
function picture(width: number, height: number, color: string) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <rect width="100%" height="100%" fill="${color}"/>
    <circle cx="50%" cy="50%" r="25%" fill="white"/></svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/**
 * A wide, a tall and a square one, to see each shape fitted to the screen. Opening at index 1
 * leaves a neighbour on either side to swipe to.
 */
const pictures = [
  picture(1200, 800, 'teal'),
  picture(800, 1200, 'tomato'),
  picture(900, 900, 'goldenrod'),
];

function Pictures() {
  const { shown, open } = useImageViewer();
  return (
    <>
      <AppButton title="Три картинки" variant="secondary" onPress={() => open(pictures, 1)} />
      <ImageViewer {...shown} />
    </>
  );
}

function Dates() {
  // Months count from zero, so this is 3 May 2027, 10:30 in local time.
  const [value, setValue] = useState(new Date(2027, 4, 3, 10, 30));
  // Null keeps the dialog unmounted. The picker holds on to the value it was mounted with, so a
  // fresh mount is what lets the next opening start from the newest date.
  const [mode, setMode] = useState<'date' | 'time' | null>(null);
  return (
    <View style={styles.line}>
      <AppButton
        title={value.toLocaleDateString('ru-RU')}
        variant="secondary"
        fullWidth={false}
        onPress={() => setMode('date')}
      />
      <AppButton
        title={value.toLocaleTimeString('ru-RU', { timeStyle: 'short' })}
        variant="secondary"
        fullWidth={false}
        onPress={() => setMode('time')}
      />
      {mode && (
        <StableDateTimePicker
          value={value}
          mode={mode}
          is24Hour
          onChange={(_event, date) => {
            // Runs for a choice and a dismissal alike, since unmounting is what closes the dialog.
            setMode(null);
            // A dismissal arrives without a date, and the old value stays.
            if (date) setValue(date);
          }}
        />
      )}
    </View>
  );
}

/**
 * Shows the refresh action ready, loading and disabled; the flexible title takes the free width
 * and pushes the three to the right edge.
 */
function CardOfSettings() {
  return (
    <SettingsCard>
      <View style={styles.line}>
        <AppText variant="row" style={styles.fill}>
          Команды
        </AppText>
        <CardRefreshAction label="Обновить команды" onPress={() => {}} />
        <CardRefreshAction label="Обновляем команды" loading onPress={() => {}} />
        <CardRefreshAction label="Нельзя обновить" disabled onPress={() => {}} />
      </View>
      <AppInput nested placeholder="Вставьте ключ" />
      <AppText variant="note" tone="sub">
        Не получается? Напишите <SupportLink />.
      </AppText>
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  fill: { flex: 1 },
  stack: { gap: Spacing.sm, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
});
