/** Reasons that VK names in its own text, beside a code that stands for several. */
const REASONS: readonly (readonly [text: string, vkText: RegExp])[] = [
  [
    'Вам больше нельзя публиковать на этой стене. Попросите администратора вернуть права',
    /access to the wall is closed/i,
  ],
  ['На это время уже стоит другой пост. Выберите другое время', /already scheduled for this time/i],
  [
    'За сутки на этой стене вышло слишком много постов. Попробуйте завтра',
    /adding post denied.* posts (a|per) day/i,
  ],
  [
    'Стена сообщества выключена. Включите её во ВКонтакте, в управлении сообществом',
    /wall is disabled/i,
  ],
  [
    'Сообщения сообщества выключены. Включите их в его управлении во ВКонтакте',
    /group messages are disabled/i,
  ],
  [
    'ВКонтакте пускает сюда только участников сообщества. Сначала вступите в него',
    /only for community members/i,
  ],
];

/** What the user reads, and for which refusals: VK's error codes, each with the beginning of its own text. */
const REFUSALS: readonly (readonly [text: string, refusals: Record<number, string>])[] = [
  [
    'У ВКонтакте что-то сломалось. Попробуйте ещё раз через минуту',
    {
      1: 'Unknown error occurred',
      10: 'Internal server error',
      13: 'Runtime error occurred',
      43: 'This section is temporary unavailable',
    },
  ],
  [
    'ВКонтакте не принял ключ. Войдите через ВКонтакте снова или замените ключ сообщества',
    {
      5: 'User authorization failed',
      27: 'Group authorization failed',
      1117: 'Access token has expired',
      3609: 'Token extension required',
    },
  ],
  [
    'ВКонтакте не успевает отвечать. Попробуйте через минуту',
    { 6: 'Too many requests per second' },
  ],
  [
    'ВКонтакте не разрешил: для этого не хватает прав, или это выключено в сообществе',
    { 7: 'Permission to perform this action is denied', 15: 'Access denied' },
  ],
  [
    'ВКонтакте просит не повторять одно и то же так часто. Попробуйте позже',
    { 9: 'Flood control' },
  ],
  [
    'ВКонтакте хочет убедиться, что вы не робот. Откройте vk.com, пройдите проверку, если он её покажет, и попробуйте ещё раз через несколько минут',
    { 14: 'Captcha needed', 3300: 'Recaptcha needed' },
  ],
  [
    'ВКонтакте просит подтвердить вход. Откройте vk.com, подтвердите его и попробуйте ещё раз',
    {
      17: 'Validation required',
      25: 'Token confirmation required',
      3301: 'Phone validation needed',
      3302: 'Password validation needed',
      3303: 'Otp app validation needed',
      3304: 'Email confirmation needed',
    },
  ],
  [
    'Эта страница удалена или заблокирована',
    {
      18: 'User was deleted or banned',
      19: 'Content blocked',
      37: 'User was banned',
      3610: 'User is deactivated',
    },
  ],
  [
    'ВКонтакте не принял картинку. Добавьте её ещё раз',
    { 22: 'Upload error', 114: 'Invalid album id', 118: 'Invalid server', 121: 'Invalid hash' },
  ],
  [
    'На сегодня ВКонтакте больше не принимает такие действия. Попробуйте завтра',
    { 29: 'Rate limit reached', 944: 'Limits overflow for this intent' },
  ],
  ['Этот профиль закрыт', { 30: 'This profile is private' }],
  [
    'ВКонтакте этого не принял. Проверьте, всё ли заполнено верно',
    {
      100: 'One of the parameters',
      911: 'Keyboard format is invalid',
      913: 'Too many forwarded messages',
      921: "Can't forward these messages",
      940: 'Too many posts in messages',
      943: 'Cannot use this intent',
      969: 'Message cannot be forwarded',
    },
  ],
  ['ВКонтакте этого не нашёл: возможно, уже удалено', { 104: 'Not found' }],
  ['ВКонтакте не знает такой страницы', { 113: 'Invalid user id' }],
  ['ВКонтакте не знает такого сообщества', { 125: 'Invalid group id' }],
  ['ВКонтакте не пускает в это сообщество', { 203: 'Access to group denied' }],
  ['ВКонтакте не разрешил изменить этот пост', { 210: "Access to wall's post denied" }],
  ['ВКонтакте не разрешил изменить этот комментарий', { 211: "Access to wall's comment denied" }],
  [
    'Комментарии под этим постом закрыты',
    { 212: 'Access to post comments denied', 213: 'Access to status replies denied' },
  ],
  [
    'ВКонтакте не принял пост: за сутки их вышло слишком много, на это время уже стоит другой, или вам больше нельзя здесь публиковать',
    { 214: 'Access to adding post denied' },
  ],
  [
    'ВКонтакте не принял рекламу: другая вышла совсем недавно. Попробуйте позже',
    { 219: 'Advertisement post was recently added' },
  ],
  ['ВКонтакте не принял пост: у него слишком много получателей', { 220: 'Too many recipients' }],
  [
    'ВКонтакте не разрешает здесь ссылки: уберите их из текста',
    { 222: 'Hyperlinks are forbidden' },
  ],
  [
    'ВКонтакте не принял комментарий: их здесь слишком много. Попробуйте позже',
    { 223: 'Too many replies' },
  ],
  [
    'ВКонтакте не принял рекламу: на сегодня её слишком много. Попробуйте завтра',
    { 224: 'Too many ads posts' },
  ],
  [
    'Пост для подписчиков VK Donut, а Donut в сообществе выключен. Включите его во ВКонтакте',
    { 225: 'Donut is disabled' },
  ],
  [
    'Для этого ВКонтакте требует вход с подтверждением. Включите его во ВКонтакте, в настройках безопасности, и попробуйте ещё раз',
    { 703: 'You need to enable 2FA' },
  ],
  [
    'Этот человек в чёрном списке сообщества',
    { 900: "Can't send messages for users from blacklist" },
  ],
  [
    'Этот человек не разрешил сообществу писать ему. Он должен написать первым',
    { 901: "Can't send messages for users without permission" },
  ],
  [
    'Настройки приватности этого человека не разрешают писать ему',
    { 902: "Can't send messages to this user due to their privacy settings" },
  ],
  [
    'В сообществе выключены «Возможности ботов». Включите их во ВКонтакте: Управление → Сообщения → Настройки для бота',
    { 912: 'This is a chat bot feature' },
  ],
  ['Сообщение слишком длинное: сократите его', { 914: 'Message is too long' }],
  [
    'У сообщества нет доступа к этой беседе',
    { 917: "You don't have access to this chat", 922: 'You left this chat' },
  ],
  [
    'Для этого сообщество должно быть администратором беседы',
    { 925: 'You are not admin of this chat' },
  ],
  [
    'ВКонтакте не нашёл этой переписки: возможно, её уже удалили',
    { 927: 'Chat does not exist', 936: 'Contact not found' },
  ],
  [
    'Эта беседа закрыта',
    { 945: 'Chat was disabled', 946: 'Chat not supported', 1012: 'Writing is disabled for this' },
  ],
  [
    'Время для ответа вышло. Написать можно будет, когда придёт новое сообщение',
    { 950: "Can't send message, reply timed out" },
  ],
  [
    'В эту беседу пишут только подписчики VK Donut',
    { 962: "You can't access donut chat without subscription" },
  ],
  ['Это сообщество не принимает сообщений', { 985: 'Cannot write to notifications only groups' }],
  [
    'Этот человек ещё не принял запрос на переписку. Написать можно будет после этого',
    { 987: 'Need message request', 988: 'Pending message request' },
  ],
];

const findReason = (vkText: string) => REASONS.find(([, named]) => named.test(vkText))?.[0];

/** What a refusal of VK means for the user. Its own texts are in English. */
export const describeVkRefusal = ({ code, message }: { code: number; message: string }): string =>
  findReason(message) ??
  REFUSALS.find(([, refusals]) => code in refusals)?.[0] ??
  `ВКонтакте отказал (код ${code}). Попробуйте позже, а если повторится, напишите в поддержку`;

/** The service itself uses these texts too, such as "Not found": they are VK's only where the text names VK. */
const EVERYBODYS_CODES = '1 10 15 19 22 37 104 118 121 1117 3610'.split(' ');

/** The same for VK's own text, which the service may pass on; undefined when the text holds no known refusal. */
export function translateVkRefusal(text: string): string | undefined {
  const isSurelyOfVk = /\bVK\b|\[\d+\]/i.test(text);
  const isIn = ([code, vkText]: [string, string]) =>
    text.includes(vkText) && (isSurelyOfVk || !EVERYBODYS_CODES.includes(code));
  return (
    findReason(text) ?? REFUSALS.find(([, refusals]) => Object.entries(refusals).some(isIn))?.[0]
  );
}
