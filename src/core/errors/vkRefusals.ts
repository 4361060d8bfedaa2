const NO_RIGHTS = 'ВКонтакте не разрешил: для этого не хватает прав в сообществе';
const BROKEN = 'У ВКонтакте что-то сломалось. Попробуйте ещё раз через минуту';
const BAD_KEY =
  'ВКонтакте не принял ключ. Обновите вход во ВКонтакте или ключ сообщества в настройках';
const GONE = 'ВКонтакте этого не нашёл: возможно, уже удалено';
const INVALID = 'ВКонтакте не принял запрос: что-то в нём заполнено не так';

/** Refusals of the VK methods in use: VK's error code, the beginning of its own text, and what the user reads. */
const REFUSALS: readonly (readonly [code: number, vkText: string, text: string])[] = [
  [1, 'Unknown error occurred', BROKEN],
  [5, 'User authorization failed', BAD_KEY],
  [6, 'Too many requests per second', 'ВКонтакте не успевает отвечать. Попробуйте через минуту'],
  [7, 'Permission to perform this action is denied', NO_RIGHTS],
  [9, 'Flood control', 'ВКонтакте просит не повторять одно и то же так часто. Попробуйте позже'],
  [10, 'Internal server error', BROKEN],
  [13, 'Runtime error occurred', BROKEN],
  [
    14,
    'Captcha needed',
    'ВКонтакте хочет убедиться, что вы не робот. Откройте vk.com, пройдите проверку, если он её покажет, и попробуйте ещё раз через несколько минут',
  ],
  [15, 'Access denied', NO_RIGHTS],
  [
    17,
    'Validation required',
    'ВКонтакте просит подтвердить вход. Откройте vk.com, подтвердите его и попробуйте ещё раз',
  ],
  [18, 'User was deleted or banned', 'Эта страница удалена или заблокирована'],
  [27, 'Group authorization failed', BAD_KEY],
  [
    29,
    'Rate limit reached',
    'ВКонтакте больше не принимает такие запросы сегодня. Попробуйте позже',
  ],
  [30, 'This profile is private', 'Этот профиль закрыт'],
  [100, 'One of the parameters', INVALID],
  [104, 'Not found', GONE],
  [113, 'Invalid user id', 'ВКонтакте не знает такой страницы'],
  [125, 'Invalid group id', 'ВКонтакте не знает такого сообщества'],
  [203, 'Access to group denied', 'ВКонтакте не пускает в это сообщество'],
  [210, "Access to wall's post denied", 'ВКонтакте не разрешил изменить этот пост'],
  [211, "Access to wall's comment denied", 'ВКонтакте не разрешил изменить этот комментарий'],
  [212, 'Access to post comments denied', 'Комментарии под этим постом закрыты'],
  [213, 'Access to status replies denied', 'Комментарии под этим постом закрыты'],
  [
    214,
    'Access to adding post denied',
    'ВКонтакте не принял пост: за сутки их вышло слишком много, или на это время уже стоит другой',
  ],
  [
    219,
    'Advertisement post was recently added',
    'ВКонтакте не принял рекламу: другая вышла совсем недавно',
  ],
  [222, 'Hyperlinks are forbidden', 'ВКонтакте не разрешает здесь ссылки'],
  [224, 'Too many ads posts', 'ВКонтакте не принял рекламу: на сегодня её слишком много'],
  [900, "Can't send messages for users from blacklist", 'Этот человек в чёрном списке сообщества'],
  [
    901,
    "Can't send messages for users without permission",
    'Этот человек не разрешил сообществу писать ему. Он должен написать первым',
  ],
  [
    902,
    "Can't send messages to this user due to their privacy settings",
    'Настройки приватности этого человека не разрешают писать ему',
  ],
  [914, 'Message is too long', 'Сообщение слишком длинное'],
  [917, "You don't have access to this chat", 'У сообщества нет доступа к этой беседе'],
  [945, 'Chat was disabled', 'Эта беседа закрыта'],
];

/** What a refusal of VK means for the user. Its own texts are in English. */
export const describeVkRefusal = (code: number) =>
  REFUSALS.find(([each]) => each === code)?.[2] ?? `ВКонтакте не разрешил это (код ${code})`;

/** The service itself uses these texts too, such as "Not found": they are VK's only where the text names VK. */
const EVERYBODYS_CODES = [1, 10, 15, 104];

/** The same for VK's own text, which the service may pass on; undefined when the text holds no known refusal. */
export function translateVkRefusal(text: string): string | undefined {
  const isSurelyOfVk = /\bVK\b|\[\d+\]/i.test(text);
  return REFUSALS.find(
    ([code, vkText]) => text.includes(vkText) && (isSurelyOfVk || !EVERYBODYS_CODES.includes(code)),
  )?.[2];
}
