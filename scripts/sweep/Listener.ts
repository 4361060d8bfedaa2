import type { BrowserContext } from '@playwright/test';

const CLAIM = /не (удалось )?(сохран|отправ|удал[иеё]|созда|восстан|одобр|опублик|размещ|добав)/i;
const GIBBERISH = /undefined|null|NaN|\[object|localhost|JSON|Error\b|Exception|\b[45]\d\d\b/;

// Runs in the page: reports each new toast (without its icon), dialog and status text, also one that is visible only
// for a moment.
const listen = `let before = new Map();
setInterval(() => {
  const all = document.querySelectorAll('[role=alert], [role=status], [role=alertdialog], [aria-live]');
  const shown = [...all].filter((each) => each.checkVisibility());
  const now = new Map(shown.map((each) => [each, each.innerText.replace(/^[✓✕ℹ]/, '').trim()]));
  for (const [each, text] of now) if (before.get(each) !== text) heard(text);
  before = now;
}, 80)`;

/** Collects the messages that the app shows, and finds faults in them. */
export class Listener {
  /** All messages, in order. */
  readonly said: string[] = [];
  /** Messages that no user should see or that are wrong, and errors of the page. */
  readonly faults: string[] = [];
  protected changedAt = Date.now();
  private heardBefore = 0;
  private doubted = -1;

  protected async listenTo(context: BrowserContext) {
    await context.exposeFunction('heard', (text: string) => {
      if (!text || this.said.at(-1) === text) return;
      this.said.push(text);
      if (GIBBERISH.test(text)) this.faults.push(`It says "${text}", which no user understands`);
      this.changedAt = Date.now();
    });
    await context.addInitScript(listen);
  }

  heard = (text: string | RegExp) =>
    this.said
      .slice(this.heardBefore)
      .some((each) => (typeof text === 'string' ? each.includes(text) : text.test(each)));

  /** Makes `heard` ignore all messages so far. */
  forget() {
    this.heardBefore = this.said.length;
  }

  /** The last message, if it says that something has failed; returned only once. */
  lastClaim() {
    const last = this.said.length - 1;
    if (last <= this.doubted) return undefined;
    this.doubted = last;
    const claim = this.said.slice(this.heardBefore).at(-1)?.match(CLAIM)?.input;
    return claim?.startsWith('Возможно') ? undefined : claim;
  }
}
