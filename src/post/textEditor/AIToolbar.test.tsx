import { QueryClientProvider } from '@tanstack/react-query';
import { render, screen } from '@testing-library/react-native';
import { getSessionCache } from '@/core/cache/sessionCache';
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { SettingsReadSchema } from '@/records/settings/settings';
import { PRESET_BUTTONS } from '@/text/tools/presetButtons';
import { BottomSheetHost } from '@/ui/sheets/BottomSheetHost';
import { variablesKey } from '@/variables/variables';
import { AIToolbar } from './AIToolbar';

const withKey = { ai_provider: 'proxyapi', ai_api_key_proxyapi: 'key' };
const customButtons = [
  { label: 'Вопрос', prompt: 'Задай вопрос', enabled: true },
  { label: 'Итог', prompt: 'Подведи итог', enabled: false },
];
const hideAllBut = (...shown: string[]) => ({
  ai_hidden_presets: PRESET_BUTTONS.map(({ action }) => action).filter(
    (action) => !shown.includes(action),
  ),
});

async function chips(settings: object, props: object, variables: object[] = []) {
  const { queryClient } = getSessionCache();
  queryClient.setQueryData(variablesKey, variables);
  queryClient.setQueryData(
    SETTINGS_KEY,
    SettingsReadSchema.parse({
      vk_token: '',
      ai_custom_buttons: customButtons,
      ...hideAllBut('clean', 'short'),
      ...settings,
    }),
  );
  await render(
    <QueryClientProvider client={queryClient}>
      <BottomSheetHost>
        <AIToolbar
          onAction={jest.fn()}
          onRevert={jest.fn()}
          onClear={jest.fn()}
          loading={false}
          onStop={jest.fn()}
          canUse
          hasOriginal={false}
          hasText
          onTemplates={jest.fn()}
          onInsertVariable={jest.fn()}
          {...props}
        />
      </BottomSheetHost>
    </QueryClientProvider>,
  );
  return screen
    .getAllByRole('button')
    .map(
      ({ props: chip }) =>
        `${chip.accessibilityLabel}${chip.accessibilityState?.disabled ? ' (off)' : ''}`,
    )
    .join(', ');
}

test.each([
  ['with AI', withKey, {}, 'Чистка, Сократить, Шаблоны, Вопрос, Очистить'],
  ['without a key', {}, {}, 'Чистка, ИИ не подключён, Шаблоны, Вопрос, Очистить'],
  ['where AI is not offered', withKey, { aiAvailable: false }, 'Чистка, Шаблоны, Очистить'],
  [
    'on an empty text',
    withKey,
    { canUse: false, hasText: false },
    'Чистка (off), Сократить (off), Шаблоны, Вопрос',
  ],
  [
    'while AI works',
    withKey,
    { canUse: false, loading: true, hasOriginal: true },
    'Чистка (off), Сократить (off), Шаблоны, Вопрос (off), Не ждать',
  ],
  [
    'after a tool',
    { ...withKey, editor_buttons_show_label: false },
    { hasOriginal: true },
    'Чистка, Сократить, Шаблоны, Вопрос, Вернуть, Очистить',
  ],
  [
    'of a user with variables',
    withKey,
    {},
    'Чистка, Сократить, Шаблоны, Переменные, Вопрос, Очистить',
    [{ id: '1', name: 'погода', value: '' }],
  ],
])('the tools %s', async (_, settings, props, shown, variables = []) => {
  expect(await chips(settings, props, variables)).toBe(shown);
});
