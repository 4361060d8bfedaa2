import { setTimeout as sleep } from 'node:timers/promises';
import type { BrowserContext, ElementHandle, Locator, Page } from '@playwright/test';
import type { TestAccount } from '../../service/testing/testAccount';
import { Listener } from './Listener';

/** What was there is no longer there: the way ends, and the truth says whether rightly so. */
export class Gone extends Error {}

const CRASH = 'Что-то пошло не так';
// Only the browser reports the size of a row that has just gone; the list doesn't expect that.
const HARMLESS = /^index out of bounds, not enough layouts/;
/** Buttons by which the app tells how to go on. */
const SUGGESTIONS =
  /^(Повторить( загрузку)?|Перезагрузить|Оставить мои правки|Остаться|OK|Понятно)$/;

/** Somebody patient with a phone, who goes on as the app suggests. */
export class User extends Listener {
  page!: Page;
  private patience = 12_000;
  /** Whether the way is walked once more. */
  isBack = false;
  private readonly written = new Set<string>();
  private pending = 0;
  private suggestedAt = 0;

  constructor(
    readonly context: BrowserContext,
    readonly account: TestAccount,
    private wasSignedIn: boolean,
  ) {
    super();
  }

  async start() {
    if (this.page) await this.page.close();
    else await this.listenTo(this.context);
    this.pending = 0;
    const page = await this.context.newPage();
    const count = (change: number) => () => {
      if (page !== this.page) return;
      this.pending += change;
      this.changedAt = Date.now();
    };
    this.page = page;
    page.on('pageerror', ({ message }) => {
      if (!HARMLESS.test(message)) this.faults.push(`The page threw "${message}"`);
    });
    page.on('request', count(1));
    page.on('requestfinished', count(-1));
    page.on('requestfailed', count(-1));
    await page.goto('/');
  }

  /** Presses a button, tab or heading of that name, or the given thing. */
  async press(what: string | RegExp | Locator) {
    const target = typeof what === 'string' || what instanceof RegExp ? this.named(what) : what;
    await this.reach(target, String(what), async () => {
      const pressed = await target.elementHandle({ timeout: 1000 });
      const tap = target.tap({ timeout: 3000 });
      await tap.catch(async (error) => {
        if (!(await this.isGone(pressed))) throw error;
      });
    });
    this.changedAt = Date.now();
  }

  /** Writes into a field what nobody expects to find there again. */
  async type(field: string, text: string) {
    const target = this.field(field);
    await this.reach(target, field, () => target.fill(text, { timeout: 1500 }));
  }

  /** Writes into a field; the second time the text must still be there. */
  async write(field: string, text: string) {
    if (this.written.has(text)) return this.finds(field, text);
    await this.type(field, text);
    this.written.add(text);
  }

  /** The field must hold this text already. */
  async finds(field: string, text: string) {
    const target = this.field(field);
    await this.reach(target, field);
    for (let tries = 0; tries < 10; tries++) {
      if ((await target.inputValue()) === text) return;
      await sleep(150);
    }
    throw new Gone(`"${field}" holds "${await target.inputValue()}"`);
  }

  /** Does it, but looks no longer than that for each thing to press. */
  async patiently(limit: number, act: () => Promise<void>) {
    const before = this.patience;
    this.patience = limit;
    try {
      await act();
    } finally {
      this.patience = before;
    }
  }

  /** After everything the app must start and show its tabs, or the sign-in. */
  async findsTheApp(by = 'Гараж') {
    await this.reach(this.named(by), by);
  }

  /** Another app shares something, which brings this one to the front. */
  async share(content: { text?: string; weblink?: string }) {
    await this.findsTheApp();
    const shared = JSON.stringify([{ ...content, source: JSON.stringify(content) }]);
    await this.page.evaluate(
      `globalThis.sharedContent = ${shared}; document.dispatchEvent(new Event('visibilitychange'))`,
    );
  }

  /** Opens a section, unless it is open. */
  unfold = (title: string) =>
    this.make(this.page.getByRole('heading', { name: title }), 'aria-expanded');

  tick = (name: string) => this.make(this.page.getByRole('checkbox', { name }), 'aria-checked');

  private async make(all: Locator, state: string) {
    const target = all.filter({ visible: true }).last();
    await this.reach(target, String(target));
    if ((await target.getAttribute(state)) !== 'true') await this.press(target);
  }

  sees = (text: string | RegExp) =>
    this.page.getByText(text).filter({ visible: true }).first().isVisible();

  /** Nothing was sent, received or said for a while. */
  isQuiet = (since: number) => this.pending <= 0 && Date.now() - this.changedAt > since;

  /** Does what the app asks for, if it asks for anything. */
  async follow() {
    if (Date.now() - this.suggestedAt < 1200) return false;
    const email = this.field('Email');
    const isAsked = this.wasSignedIn || (await this.sees(/завершил ваш вход/));
    if (isAsked && (await email.isVisible())) {
      this.suggestedAt = Date.now();
      await this.signIn().catch(() => {});
      return true;
    }
    if (await this.sees(CRASH)) this.faults.push('The whole app gave way to its crash screen');
    const button = this.named(SUGGESTIONS);
    if (!(await button.isVisible()) || !(await button.isEnabled())) return false;
    this.suggestedAt = Date.now();
    await button.tap({ timeout: 1000 }).catch(() => {});
    return true;
  }

  private async signIn() {
    const limit = { timeout: 2000 };
    await this.field('Email').fill(this.account.email, limit);
    await this.field('Пароль').fill(this.account.password, limit);
    await this.named('Войти').tap(limit);
  }

  private field = (name: string) =>
    this.page
      .getByLabel(name, { exact: true })
      .or(this.page.getByPlaceholder(name, { exact: true }))
      .filter({ visible: true })
      .last();

  private named(name: string | RegExp) {
    const exact = { name, exact: true };
    return this.page
      .getByRole('button', exact)
      .or(this.page.getByRole('tab', exact))
      .or(this.page.getByRole('checkbox', exact))
      .or(this.page.getByRole('heading', { name }))
      .filter({ visible: true })
      .last();
  }

  /**
   * A press can arrive although a busy machine reports it as failed: then its button has gone. One of the
   * same name may stand below it.
   */
  private async isGone(pressed: ElementHandle | null) {
    await sleep(300);
    return !(await pressed?.isVisible());
  }

  /** Waits for it, following the app's suggestions, and does something with it once it is there. */
  private async reach(target: Locator, name: string, act = async () => {}) {
    const end = Date.now() + this.patience;
    while (Date.now() < end) {
      if ((await target.isVisible()) && (await target.isEnabled().catch(() => false))) {
        const worked = await act().then(
          () => true,
          () => false,
        );
        if (worked) return;
      }
      await this.follow();
      await sleep(100);
    }
    throw new Gone(`found no "${name}" to press`);
  }
}
