/*
 * Checks the spoken name of pressable rows. Each case renders one row inside the theme and
 * compares the label of the single button found. Together the cases cover joining title, subtitle
 * and `rightLabel`, and a badge that adds its number only when it isn't 0.
 */
import { render, screen } from '@testing-library/react-native';
import Users from 'lucide-react-native/icons/users';
import type { ReactElement } from 'react';
import { HubRow } from '@/ui/settings/HubRow';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { AppRow } from './AppRow';
import { CountPill } from './CountPill';

const onPress = () => undefined;
const order = { title: 'Афиша', subtitle: 'В работе', right: <CountPill count={2} />, onPress };
const team = { title: 'Команда', icon: Users, onPress };

// The pill in `order` shows 2, but the expected label takes its last part from `rightLabel`: a
// label on the pressable replaces the texts inside it.
test.each<[string, ReactElement]>([
  ['Афиша, В работе, 2 сообщения', <AppRow key="" {...order} rightLabel="2 сообщения" />],
  ['Команда, 3', <HubRow key="" {...team} badge={3} />],
  ['Команда', <HubRow key="" {...team} badge={0} />],
])('screen readers hear a row as "%s"', async (label, row) => {
  await render(<ThemeProvider>{row}</ThemeProvider>);
  expect(screen.getByRole('button')).toHaveProp('accessibilityLabel', label);
});
