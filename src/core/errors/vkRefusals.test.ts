import { describeVkRefusal, translateVkRefusal } from './vkRefusals';

test.each([
  [15, 'Access denied', /не хватает прав, или это выключено/],
  [15, 'Access denied: wall is disabled', /^Стена сообщества выключена/],
  [15, 'Access denied: group messages are disabled', /^Сообщения сообщества выключены/],
  [15, 'Access denied: this wall available only for community members', /только участников/],
  [214, 'Access to adding post denied', /слишком много, на это время .*, или вам больше нельзя/],
  [
    214,
    'Access to adding post denied: access to the wall is closed',
    /^Вам больше нельзя публиковать/,
  ],
  [
    214,
    'Access to adding post denied: a post is already scheduled for this time',
    /^На это время уже стоит другой пост/,
  ],
  [214, 'Access to adding post denied: you can only add 50 posts a day', /^За сутки/],
  [213, 'Access to status replies denied', /^Комментарии под этим постом закрыты/],
  [223, 'Too many replies', /^ВКонтакте не принял комментарий/],
  [225, 'Donut is disabled', /Donut в сообществе выключен/],
  [703, 'You need to enable 2FA for this action', /вход с подтверждением/],
])('VK’s refusal %i "%s"', (code, message, text) => {
  expect(describeVkRefusal({ code, message })).toMatch(text);
  // The same when the service passes it on.
  expect(translateVkRefusal(`[${code}] ${message}`)).toMatch(text);
});

test('an unknown refusal is told with its code', () => {
  expect(describeVkRefusal({ code: 4242, message: 'Something new' })).toMatch(/\(код 4242\)/);
});

test.each([
  'Access denied',
  'Only team members can edit this post',
  'You can generate only 5 posts a day',
  'Access token has expired',
  'User is deactivated',
])('"%s" of the service isn’t taken for a refusal of VK', (text) => {
  expect(translateVkRefusal(text)).toBeUndefined();
});
