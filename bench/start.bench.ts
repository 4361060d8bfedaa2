import { screenBench } from './benches';

screenBench(
  'start to a usable tab strip',
  async (page) => {
    // A phone's start finds no earlier one that is still drawing its other tabs.
    await page.goto('about:blank');
    await page.goto('/');
    return page.evaluate(async () => {
      while (!document.querySelector('[role=tab]')) await new Promise(requestAnimationFrame);
      // The next frame is drawn and the thread free: a touch would be answered now.
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      return performance.now();
    });
  },
  { besideEmptyApp: true },
);
