import type { BrowserContext } from '@playwright/test';

const CLAIM = /не (удалось )?(сохран|отправ|удал[иеё]|созда|восстан|одобр|опублик|размещ|добав)/i;
const GIBBERISH = /undefined|null|NaN|\[object|localhost|JSON|Error\b|Exception|\b[45]\d\d\b/;

// Notes whatever the app says aloud, also what is gone a moment later; what stands there is said once.
const listen = `let before = new Map();
setInterval(() => {
  const all = document.querySelectorAll('[role=alert], [role=status], [role=alertdialog], [aria-live]');
  const shown = [...all].filter((each) => each.checkVisibility());
  const now = new Map(shown.map((each) => [each, each.innerText.trim()]));
  for (const [each, text] of now) if (before.get(each) !== text) heard(text);
  before = now;
}, 80)`;

/** Hears what the app says, and judges it. */
export class Listener {
  /** What the app said, in order. */
  readonly said: string[] = [];
  /** What no user should ever see, and what the app said that isn't so. */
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

  /** From now on `heard` means only what is said next. */
  forget() {
    this.heardBefore = this.said.length;
  }

  /** What the app said last, if it claims that something was not done; each time once. */
  lastClaim() {
    const last = this.said.length - 1;
    if (last <= this.doubted) return undefined;
    this.doubted = last;
    const claim = this.said.slice(this.heardBefore).at(-1)?.match(CLAIM)?.input;
    return claim?.startsWith('Возможно') ? undefined : claim;
  }
}
