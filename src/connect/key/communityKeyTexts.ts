/*
 * Holds the texts about a community's key: where VK creates it, which rights it needs and where it
 * goes in Razude. Several are built from others, so a change of wording can reach the cards, an
 * error message and the administrator's instructions at once.
 */
import { quoteName } from '@/core/community/communityNames';
/**
 * Spliced into other texts when the module loads, so it must stay above them.
 */
export const COMMUNITY_SETTINGS_PATH =
  'Сообщество → Управление → Настройки → Дополнительно → Работа с API';
const COMMUNITY_KEY_RIGHTS =
  'Разрешите доступ к сообщениям сообщества. Для автоматической настройки бота и Модератора также рекомендуем управление сообществом.';
export const COMMUNITY_BROWSER_HINT =
  'Если в приложении ВК нет раздела «Работа с API», откройте сообщество в браузере и включите полную версию сайта или воспользуйтесь компьютером.';
/**
 * Takes the place of the wizard's third step wherever the key is pasted in the settings.
 */
export const COMMUNITY_KEY_SETTINGS_RETURN =
  'Скопируйте созданный ключ. Вернитесь в Razude: Настройки → Сообщества VK → нужное сообщество. Вставьте ключ в поле «Ключ сообщества» и нажмите «Сохранить» внизу экрана. Razude проверит ключ перед сохранением.';

export const LEAD =
  'Вход через ВКонтакте подключает вашу личную страницу. Для сообщений, Бота-секретаря и ответов Модератора нужен отдельный ключ сообщества из его настроек ВК.';
export const ONE_LINE =
  'Для публикации записей этот шаг можно пропустить и вернуться к нему позже в настройках сообщества.';

/**
 * The refusal for a key that VK accepts but that belongs to a person instead of a community.
 */
export const PERSONAL_IN_COMMUNITY = `Это доступ к личной странице. Ключ сообщества создаётся отдельно в ВК: ${COMMUNITY_SETTINGS_PATH} → Ключи доступа.`;

/**
 * The order is part of the contract: the first two steps are reused by index in the instructions,
 * and the cards take the list apart by position.
 */
export const COMMUNITY_KEY_STEPS = [
  `В настройках ВК: ${COMMUNITY_SETTINGS_PATH}. Откройте «Ключи доступа» → «Создать ключ».`,
  COMMUNITY_KEY_RIGHTS,
  'Скопируйте созданный ключ. Вернитесь в Razude, нажмите «Вставить», затем «Проверить ключ» и подтвердите сохранение.',
] as const;

/**
 * The name is quoted in the sentence but bare in the path, where it stands for a menu entry.
 */
export const SKIP_CONFIRM = (name: string) =>
  `Сообщения, Модератор и Бот-секретарь в ${quoteName(name)} останутся выключены. Передумаете — ключ можно добавить в Настройки → Сообщества VK → ${name}.`;

/** For the community's administrator, who alone can make the key. */
export const communityKeyInstructions = (name: string, url: string) =>
  [
    `Для подключения ${quoteName(name)} к Razude нужен ключ сообщества. Создать его может администратор.\n${url}`,
    COMMUNITY_KEY_STEPS[0],
    COMMUNITY_KEY_STEPS[1],
    COMMUNITY_KEY_SETTINGS_RETURN,
    COMMUNITY_BROWSER_HINT,
    `В Razude: Настройки → Сообщества VK → ${name} → Ключ сообщества. Ключ даёт доступ к сообществу — не публикуйте его и не отправляйте в поддержку.`,
  ].join('\n\n');
