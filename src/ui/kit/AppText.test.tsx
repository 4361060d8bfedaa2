/*
 * Checks which live region reaches the rendered text for a given `aria-live` and role. The last
 * case sets both: the explicit `polite` wins over the `assertive` that an alert gets by itself.
 */
import { render, screen } from '@testing-library/react-native';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { AppText, type AppTextProps } from './AppText';

// React Native's Jest setup mocks `Text`; the real component is needed to see the property that it
// passes on.
jest.unmock('react-native/Libraries/Text/Text');

test.each<[string, AppTextProps]>([
  ['polite', { 'aria-live': 'polite' }],
  ['assertive', { accessibilityRole: 'alert' }],
  ['polite', { accessibilityRole: 'alert', 'aria-live': 'polite' }],
])('Android gets the live region "%s" of a text with %j', async (region, props) => {
  await render(
    <ThemeProvider>
      <AppText {...props}>Найдено: 3</AppText>
    </ThemeProvider>,
  );
  expect(screen.getByText('Найдено: 3')).toHaveProp('accessibilityLiveRegion', region);
});
