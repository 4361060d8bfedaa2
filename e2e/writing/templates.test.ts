/*
 * Drives the composer in a browser to check post templates: one is made in the form, put into a
 * post, and the text it replaced is taken back with «Вернуть». The helpers work through the
 * screen, while stored asks the service itself, so a test can compare what the user is told with
 * what was saved. Where a request has to go wrong, the fault is set on the account before the tap
 * that sends it.
 */
import type { Page } from '@playwright/test';
import type { Page as ListPage } from '@/records/base';
import type { Template } from '@/records/posts/templates';
import { connectedAccount } from '../../service/demo/connectedAccount';
import type { TestAccount } from '../../service/testing/testAccount';
import { expect, test } from '../fixtures';
import { inTown, openGarage, section, uuid } from '../garageTab';
import { button as anyButton, openTab, waitInVain } from '../user';

/**
 * A page behind can hold a button of the same name, and Playwright refuses to tap when several
 * match. The last one in the document is taken.
 */
const button = (page: Page, name: string) => anyButton(page, name).last();
const postText = (page: Page) => page.getByLabel('Текст поста');
const stored = async (account: TestAccount) =>
  (await account.request<ListPage<Template>>('GET', '/templates')).items;

async function openComposer(page: Page) {
  await openTab(page, 'Гараж');
  await button(page, 'Создать запись').tap();
}

/**
 * Labels match by substring unless exact is set: «Текст» would also find «Текст поста».
 */
async function write(page: Page, title: string, text: string) {
  await page.getByLabel('Название', { exact: true }).fill(title);
  await page.getByLabel('Текст', { exact: true }).fill(text);
}

// With the reply lost, the service has the template but the app is not told; with the request
// lost, the service has nothing. Saving again must end in one template either way.
for (const lost of ['reply', 'request'] as const) {
  test(`a template whose first save loses its ${lost} is there once, and is used in a post`, async ({
    page,
    account,
  }) => {
    await openComposer(page);
    await postText(page).fill('Почти готовый пост');
    await button(page, 'Шаблоны').tap();
    await expect(page.getByText('Нет шаблонов')).toBeVisible();
    await button(page, 'Создать').tap();
    // Screen readers find only the page in front.
    await expect(page.getByRole('textbox', { name: 'Текст поста' })).toHaveCount(0);
    await write(page, 'Итоги', 'Итоги недели');

    await account.fault({ method: 'POST', path: '/templates', lost, outage: 60_000 });
    await button(page, 'Сохранить').tap();
    await waitInVain(page, 'Нет связи с сервером');
    await account.clearFaults();
    // Both fields change between the attempts, so it is not enough that the first save is found
    // again: the later text must be stored.
    await write(page, 'Итоги недели', 'Итоги недели: главное');
    await button(page, 'Сохранить').tap();
    await expect(page.getByText('Шаблон создан')).toBeVisible();
    // toMatchObject also compares the length of an array, so a duplicate fails here.
    expect(await stored(account)).toMatchObject([{ text: 'Итоги недели: главное' }]);

    await button(page, 'Шаблоны').tap();
    await button(page, 'Итоги недели').tap();
    await expect(postText(page)).toHaveValue('Итоги недели: главное');
    await button(page, 'Вернуть').tap();
    await expect(postText(page)).toHaveValue('Почти готовый пост');
  });
}

test.describe('with attachments', () => {
  const photos = ['one', 'two'].map((name) => ({
    type: 'photo',
    url: `https://example.com/${name}.jpg`,
  }));
  test.use({
    data: {
      ...connectedAccount(),
      templates: [
        { title: 'С фото', text: 'Фото недели', attachments: photos },
        { title: 'Другой', text: 'Другой текст' },
      ],
    },
  });

  test('the post that two templates replaced comes back whole', async ({ page }) => {
    await openComposer(page);
    await postText(page).fill('Мой текст');
    // The first template brings two photos and the second none, yet the counter stays at 2/10: a
    // template without attachments leaves the photos in place.
    for (const template of ['С фото', 'Другой']) {
      await button(page, 'Шаблоны').tap();
      await button(page, template).tap();
      await expect(button(page, 'Создать')).toHaveCount(0);
      await expect(page.getByText('2/10')).toBeVisible();
    }
    // The way back has two steps here: to «Фото недели», then to «Мой текст», where the photos
    // must be gone too.
    await button(page, 'Вернуть').tap();
    await expect(postText(page)).toHaveValue('Фото недели');
    await button(page, 'Вернуть').tap();
    await expect(postText(page)).toHaveValue('Мой текст');
    await expect(page.getByText('2/10')).toHaveCount(0);
  });
});

test('a template made just before the app ended is not written over by the next', async ({
  page,
  account,
}) => {
  await openComposer(page);
  await button(page, 'Шаблоны').tap();
  await button(page, 'Создать').tap();
  await write(page, 'Итоги', 'Итоги недели');
  await account.fault({ method: 'POST', path: '/templates', replyDelay: 5000 });
  await button(page, 'Сохранить').tap();
  // The reply is delayed, so the service is asked whether the template exists. Going on earlier
  // could end the app before its request arrived.
  await expect.poll(async () => (await stored(account)).length).toBe(1);

  await openComposer(page);
  await button(page, 'Шаблоны').tap();
  await button(page, 'Создать').tap();
  await expect(page.getByLabel('Название', { exact: true })).toHaveValue('');
  await write(page, 'Афиша', 'Куда сходить');
  await button(page, 'Сохранить').tap();
  await expect(page.getByText('Шаблон создан')).toBeVisible();
  // The later template comes first. A single title would mean that the second save had replaced
  // the first.
  expect((await stored(account)).map(({ title }) => title)).toEqual(['Афиша', 'Итоги']);
});

test.describe('a stored post', () => {
  test.use({
    data: {
      ...inTown([{ post_text: 'Кто чинит зонты?' }]),
      templates: [{ title: 'Афиша', text: 'Куда сходить' }],
    },
  });

  test('takes a template only with «Сохранить», and has its text back', async ({
    page,
    account,
  }) => {
    await openGarage(page);
    await section(page, 'Без таймера').click();
    await page.getByRole('button', { name: /^Город у моря .*таймер/ }).click();
    await button(page, 'Шаблоны').tap();
    await button(page, 'Афиша').tap();
    await expect(postText(page)).toHaveValue('Куда сходить');
    await button(page, 'Вернуть').tap();
    await expect(postText(page)).toHaveValue('Кто чинит зонты?');
    // Neither the template nor «Вернуть» may send the record: until it is saved, the text changes
    // in the field alone.
    expect(await account.log('PATCH', `/garage/${uuid(1)}`)).toEqual([]);

    await button(page, 'Шаблоны').tap();
    await button(page, 'Создать').tap();
    // The half-filled form is left with Escape and «Выйти», and the post's own text must come
    // through untouched.
    await write(page, 'Черновик', '');
    await page.keyboard.press('Escape');
    await button(page, 'Выйти').tap();
    await expect(postText(page)).toHaveValue('Кто чинит зонты?');
  });
});
