import { setTimeout as sleep } from 'node:timers/promises';
import type { BrowserContext, ElementHandle, Locator, Page, Request } from '@playwright/test';
import { beginsWith } from '../../e2e/user';
import type { TestAccount } from '../../service/testing/testAccount';
import { Listener } from './Listener';

/** Thrown when a control is no longer there. The journey ends, and its `truth` tells whether that is right. */
export class Gone extends Error {}

const CRASH = 'Что-то пошло не так';
// An error of FlashList that only happens in browsers, which report the size of a row that was just removed.
const HARMLESS = /^index out of bounds, not enough layouts/;
/** Buttons that the app offers after a failure. */
const SUGGESTIONS =
  /^(Повторить( загрузку)?|Перезагрузить|Оставить мои правки|Остаться|OK|ОК|Понятно)$/;

/** A simulated user who waits for each control, and presses the buttons that the app offers after a failure. */
export class User extends Listener {
  page!: Page;
  private timeoutMs = 12_000;
  /** True while the journey is repeated after a restart. */
  isBack = false;
  private readonly typed = new Set<string>();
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
    const count = (change: number) => (request: Request) => {
      // A long poll is always open while a chat is.
      if (page !== this.page || request.url().includes('act=a_check')) return;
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

  /** Presses a button, tab or heading by its name, or a locator. */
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

  /** Types into a field, for text that needn't survive a restart. */
  async type(field: string, text: string) {
    const target = this.field(field);
    await this.reach(target, field, async () => {
      const element = await target.elementHandle({ timeout: 1000 });
      await target.fill(text, { timeout: 1500 });
      // Playwright reports success too when the field disappears before the text arrives.
      const typed = await element?.evaluate((input) => (input as HTMLInputElement).value);
      if (text && !typed) throw new Error('Nothing was typed');
    });
    this.typed.add(text);
  }

  /** Also before a restart. `isBack` doesn't tell: the sign-in may have ended before the field was reached. */
  hasTyped = (text: string) => this.typed.has(text);

  /** Types into a field. When the journey is repeated, the text must still be there instead. */
  async write(field: string, text: string) {
    if (this.hasTyped(text)) return this.finds(field, text);
    await this.type(field, text);
  }

  /** Expects that the field holds this text already. */
  async finds(field: string, text: string) {
    const target = this.field(field);
    await this.reach(target, field);
    for (let tries = 0; tries < 10; tries++) {
      if ((await target.inputValue()) === text) return;
      await sleep(150);
    }
    throw new Gone(`"${field}" holds "${await target.inputValue()}"`);
  }

  /** Runs `act` with another timeout for each control. */
  async withTimeout(limit: number, act: () => Promise<void>) {
    const before = this.timeoutMs;
    this.timeoutMs = limit;
    try {
      await act();
    } finally {
      this.timeoutMs = before;
    }
  }

  /** Expects that the app has started and shows its tabs, or the sign-in. */
  async findsTheApp(by = 'Гараж') {
    await this.reach(this.named(by), by);
  }

  /** Simulates that the user shares something from another app. */
  async share(content: { text?: string; weblink?: string }) {
    await this.findsTheApp();
    const shared = JSON.stringify([{ ...content, source: JSON.stringify(content) }]);
    await this.page.evaluate(
      `globalThis.sharedContent = ${shared}; document.dispatchEvent(new Event('visibilitychange'))`,
    );
  }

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

  /** True when no request is running, and for `since` milliseconds nothing has happened. */
  isQuiet = (since: number) => this.pending <= 0 && Date.now() - this.changedAt > since;

  /** Signs in again or presses a suggested button, if the app asks for it. */
  async follow() {
    if (Date.now() - this.suggestedAt < 1200) return false;
    const email = this.field('Email');
    const isAsked = this.wasSignedIn || (await this.sees(/больше не действует/));
    if (isAsked && (await email.isVisible())) {
      this.suggestedAt = Date.now();
      await this.signIn().catch(() => {});
      return true;
    }
    if (await this.sees(CRASH)) this.faults.push('The whole app gave way to its crash screen');
    const button = this.named(SUGGESTIONS);
    // The button can disappear between the two checks.
    const isEnabled = () => button.isEnabled({ timeout: 500 }).catch(() => false);
    if (!(await button.isVisible()) || !(await isEnabled())) return false;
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
    const exact = { name: beginsWith(name) };
    return this.page
      .getByRole('button', exact)
      .or(this.page.getByRole('radio', exact))
      .or(this.page.getByRole('tab', exact))
      .or(this.page.getByRole('checkbox', exact))
      .or(this.page.getByRole('heading', { name }))
      .filter({ visible: true })
      .last();
  }

  /**
   * On a busy machine Playwright may report a successful press as failed: then the pressed element has gone. Another
   * one with the same name may be left.
   */
  private async isGone(pressed: ElementHandle | null) {
    await sleep(300);
    return !(await pressed?.isVisible());
  }

  /** Waits for a control, pressing the buttons that the app suggests meanwhile, and then runs `act`. */
  private async reach(target: Locator, name: string, act = async () => {}) {
    const end = Date.now() + this.timeoutMs;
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
