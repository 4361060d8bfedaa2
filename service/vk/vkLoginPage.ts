/*
 * Serves the login as a series of small forms drawn from the login record. A GET shows the current
 * step; a POST applies the value of the pressed button through answer and draws what follows in
 * the same response. The usual path runs from choose to allow to confirm, where connectPage is
 * called and the status becomes done. After that, or after an error, the response leads back to
 * the app, and later requests for the same login get 404.
 */
import type { Hono } from 'hono';
import { html } from 'hono/html';
import type { ServiceEnv } from '../family';
import { connectPage, getLogins, type VkLogin, vkPages } from './vkConnect';

/**
 * The html helper escapes plain strings and leaves pieces made by html itself as they are, so
 * content may be either.
 */
const shell = (content: unknown) => html`<!doctype html>
  <html lang="ru">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Вход через VK ID</title>
    <style>
      body { font: 17px system-ui, sans-serif; max-width: 340px; margin: 12vh auto; padding: 0 16px; text-align: center }
      img { width: 96px; border-radius: 50% }
      button { font: inherit; width: 100%; margin-top: 12px; padding: 12px; border: 0; border-radius: 10px }
      button.main { background: #2a5bd7; color: #fff }
      details { margin-top: 40px; color: #777; font-size: 14px }
    </style>
    ${content}
  </html>`;

/**
 * The value must be one that answer knows; anything else becomes the error code of the login.
 */
const button = (answer: string, label: string, look = '') =>
  html`<button name="answer" value="${answer}" class="${look}">${label}</button>`;

/** Every way in which a login can fail, for whoever tries the app. */
const otherEndings = html`<details>
  <summary>Закончить иначе</summary>
  ${button('expired', 'Ссылка устарела')} ${button('exchange', 'VK не подтвердил вход')}
  ${button('dead', 'Страница приостановлена')}
</details>`;

/** "a…@example.com" */
const masked = (email: string) => email.replace(/^(.)[^@]*/, '$1…');

function stepPage({ account, step, page }: VkLogin) {
  const pages = vkPages(account);
  const { name, photo_url } = pages[page] ?? { name: '', photo_url: '' };
  // The pictures stand at this service, whatever address the app reaches it by.
  const photo = html`<img src="${photo_url.slice(photo_url.indexOf('/uploads'))}" alt="" />`;
  // The default branch is the confirm step, which shows the account's email masked so that the
  // user can recognise it.
  switch (step) {
    case 'choose':
      return html`<h1>Выберите страницу</h1>
        ${pages.map((one, index) => button(`page-${index}`, one.name))}
        ${button('cancelled', 'Отмена')}`;
    case 'allow':
      return html`${photo}
        <h1>${name}</h1>
        <p>Razude запрашивает доступ: публикации, фото, истории, файлы, видео, сообщества</p>
        ${button('allow', 'Разрешить', 'main')} ${button('choose', 'Другая страница')}
        ${button('cancelled', 'Отмена')} ${otherEndings}`;
    default:
      return html`${photo}
        <p>Страница <b>${name}</b> подключается к аккаунту <b>${masked(account.email)}</b>. Это вы?</p>
        ${button('confirm', 'Да, это я', 'main')} ${button('cancelled', 'Отмена')}`;
  }
}

/**
 * Moves the login one step or ends it. A value that matches no branch, such as 'cancelled' or
 * 'expired', is stored as the error, which the status route passes to the app.
 */
function answer(login: VkLogin, given: string) {
  // A string, not a number: 'page-0' gives '0', which is truthy, so the first page passes the
  // check below.
  const chosen = /^page-(\d)$/.exec(given)?.[1];
  if (chosen) Object.assign(login, { page: Number(chosen), step: 'allow' });
  else if (given === 'choose') login.step = 'choose';
  else if (given === 'allow') login.step = 'confirm';
  else if (given === 'confirm') {
    // Comes before the status, so that done is never reported for a page whose connection threw.
    connectPage(login);
    login.status = 'done';
  } else Object.assign(login, { status: 'error', error: given });
}

const isPending = ({ status }: VkLogin) => status === 'pending';

/** Stands in for the pages of VK and of the service, which the app opens in a browser. */
export function vkLoginPage(app: Hono<ServiceEnv>) {
  app.on(['GET', 'POST'], '/vk-login/:id', async (c) => {
    const login = getLogins(c.var.world).get(c.req.param('id'));
    // A finished login is refused like an unknown one, so sending the form again can't connect the
    // page twice.
    if (!login || !isPending(login)) return c.html(shell('Этот вход уже завершён.'), 404);
    if (c.req.method === 'POST') answer(login, String((await c.req.parseBody()).answer));
    // Asked again because answer may just have ended the login. Success and failure share the
    // closing page below; the app learns which it was from the status route.
    if (isPending(login)) {
      return c.html(shell(html`<form method="post">${stepPage(login)}</form>`));
    }
    // A phone's browser goes back to the app by its link; a window of the browser build closes.
    return c.html(
      shell(
        html`<p>Готово. Это окно можно закрыть.</p>
          <script>
            if (window.opener) window.close();
            else location.href = '${login.returnUrl}';
          </script>`,
      ),
    );
  });
}
