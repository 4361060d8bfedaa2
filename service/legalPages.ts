/*
 * Serves a few fixed Russian texts as complete HTML pages. The table of pages drives everything:
 * its keys become the routes, and its values go through one template when a request arrives.
 * Nothing is read from the account or from disk, so a page changes only with the code.
 */
import type { Hono } from 'hono';
import { html } from 'hono/html';
import type { ServiceEnv } from './family';

type Page = { title: string; paragraphs: string[] };

/**
 * A key is the exact path that is registered, so a new entry is enough to add a page, while
 * renaming a key breaks links to the old path. Each string in `paragraphs` becomes one paragraph.
 */
const pages: Record<string, Page> = {
  '/oferta': {
    title: 'Оферта',
    paragraphs: [
      'Razude помогает вести сообщества ВКонтакте: писать посты, планировать их выход и отвечать подписчикам. Регистрируясь, вы принимаете эти условия.',
      'Вы отвечаете за то, что публикуете в своих сообществах, и за то, кому доверяете вход в аккаунт.',
      'Сервис публикует только то, что вы поручили ему опубликовать. Если публикация не удалась, он скажет об этом и сохранит пост.',
      'Вы можете перестать пользоваться сервисом в любой момент и удалить аккаунт в настройках.',
    ],
  },
  '/privacy': {
    title: 'Политика конфиденциальности',
    paragraphs: [
      'Мы храним имя, почту, настройки, ваши посты и доступ к сообществам, которые вы подключили. Пароль хранится так, что прочитать его нельзя.',
      'Эти данные нужны только для работы сервиса. Мы не продаём их и не показываем по ним рекламу.',
      'Данные уходят во ВКонтакте, когда вы публикуете пост или читаете сообщения сообщества, и в выбранный вами сервис ИИ, когда вы просите его помочь с текстом.',
      'После удаления аккаунта данные стираются, кроме тех, которые закон обязывает хранить дольше.',
    ],
  },
  '/consent': {
    title: 'Согласие на обработку персональных данных',
    paragraphs: [
      'Я даю согласие на обработку моих имени и адреса почты, чтобы создать аккаунт в Razude, входить в него и получать ответы поддержки.',
      'Обработка — это сбор, хранение, изменение, использование и удаление этих данных, в том числе автоматически.',
      'Согласие действует, пока существует аккаунт. Его можно отозвать, удалив аккаунт в настройках или написав в поддержку.',
    ],
  },
};

/** The pages that the registration links to, worded for this local service only. */
export function legalPages(app: Hono<ServiceEnv>) {
  for (const [path, page] of Object.entries(pages)) app.get(path, (c) => c.html(draw(page)));
}

/**
 * The `html` tag escapes inserted strings, so titles and paragraphs must be plain text: markup in
 * them would appear as characters. The paragraphs are built with the same tag, which keeps their
 * own `<p>` from being escaped, and the tag joins the array without commas.
 */
const draw = ({ title, paragraphs }: Page) => html`<!doctype html>
  <html lang="ru">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <meta name="color-scheme" content="light dark" />
    <title>${title} — Razude</title>
    <style>
      body {
        max-width: 34rem;
        margin: 0 auto;
        padding: 2rem 1.25rem;
        font: 1.0625rem/1.6 system-ui, sans-serif;
      }
      h1 {
        font-size: 1.6rem;
        line-height: 1.25;
        text-wrap: balance;
      }
    </style>
    <h1>${title}</h1>
    ${paragraphs.map((text) => html`<p>${text}</p>`)}
  </html>`;
