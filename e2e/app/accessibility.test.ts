import type { Page } from '@playwright/test';
import axe from 'axe-core';
import { demoData } from '../../service/demo/demoAccount';
import { expect, test } from '../fixtures';
import { section } from '../garageTab';
import { button, openTab } from '../user';

test.use({ data: demoData() });

type Step = (page: Page) => Promise<unknown>;

const press = (name: string | RegExp) => (page: Page) =>
  button(page, name).filter({ visible: true }).first().tap();
const openSection = (page: Page) => section(page, 'Без таймера').tap();
const wallMenu = press('Действия со стеной');

/** The most used screens: a tab, and what is pressed there. */
const screens: Record<string, [tab: string, ...Step[]]> = {
  'the home screen': ['Le'],
  'the garage': ['Гараж', openSection],
  'the composer': ['Гараж', press('Создать запись')],
  'the editor': ['Гараж', openSection, press(/^Открыть запись/)],
  'the feed': ['Лента'],
  'the wall': ['Стена'],
  comments: ['Стена', wallMenu, press('Комментарии')],
  messages: ['Стена', wallMenu, press('Сообщения сообществу')],
  'a chat': ['Стена', wallMenu, press('Сообщения сообществу'), press(/^Дмитрий Волков/)],
  'the settings': ['Ещё', (page) => page.getByRole('tab', { name: 'Настройки' }).tap()],
};

/**
 * The texts on buttons that have a label without them: a screen reader tells only the label. It may tell "2027-03-07"
 * as "завтра".
 */
function findUnheard() {
  const words = (text: string | null): string[] =>
    text
      ?.replaceAll('\u00AD', '')
      .replace(/\d{4}-\d\d-\d\d/, '')
      .toLowerCase()
      .match(/[\p{L}\d]{3,}/gu) ?? [];
  return [...document.querySelectorAll('button[aria-label], [role=checkbox][aria-label]')].flatMap(
    (control) => {
      const heard = words(control.getAttribute('aria-label'));
      const isUnheard = (text: Element) =>
        words(text.textContent).some((word) => !heard.includes(word));
      return [...control.querySelectorAll('[dir=auto]')]
        .filter((text) => !text.closest('[aria-hidden=true]') && isUnheard(text))
        .map((text) => `${control.getAttribute('aria-label')} | ${text.textContent}`);
    },
  );
}

for (const [name, [tab, ...steps]] of Object.entries(screens)) {
  test(`axe-core finds nothing serious in ${name}, and each button tells all its texts`, async ({
    page,
  }) => {
    await openTab(page, tab);
    for (const step of steps) await step(page);
    await expect(page.getByRole('progressbar')).toHaveCount(0);
    await page.evaluate(axe.source);
    const findSerious = () =>
      page.evaluate(async () => {
        const { violations } = await (globalThis as unknown as { axe: typeof axe }).axe.run(
          // The colour of the tabs that aren't open is given.
          { exclude: ['[role=tab][aria-selected=false]'] },
          // This rule compares signs instead of words: a comma before a row's second line is a mismatch.
          { rules: { 'label-content-name-mismatch': { enabled: false } } },
        );
        return violations
          .filter(({ impact }) => impact === 'serious' || impact === 'critical')
          .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
      });
    // A page that is still moving in is paler.
    await expect.poll(findSerious).toEqual([]);
    await expect.poll(() => page.evaluate(findUnheard)).toEqual([]);
  });
}

test('while a sheet is open, screen readers are in it and find nothing behind it', async ({
  page,
}) => {
  await openTab(page, 'Гараж');
  await openSection(page);
  const remove = page.getByRole('button', { name: 'Удалить' });
  const opener = button(page, /^Выбрать группу гаража/);
  await expect(remove.first()).toBeVisible();
  await opener.tap();
  await expect(page.locator(':focus')).toContainText('Город у моря');
  await expect(remove).toHaveCount(0);
  await page.keyboard.press('Escape');
  await expect(opener).toBeFocused();
  await expect(remove.first()).toBeVisible();
});

test('whoever closes a page that a menu has opened is back at the menu’s button', async ({
  page,
}) => {
  await openTab(page, 'Стена');
  await wallMenu(page);
  await press('Сообщения сообществу')(page);
  await button(page, 'Назад').tap();
  await expect(button(page, 'Действия со стеной')).toBeFocused();
});
