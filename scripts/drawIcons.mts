import { readFileSync } from 'node:fs';
import { launchBrowser } from './phoneBrowser';

const monogram = readFileSync('assets/monogram.svg', 'utf8');
const white = monogram.replaceAll('#e11d48', '#ffffff');

// Android may crop an adaptive icon to its middle two thirds.
const icons = [
  { name: 'icon', size: 1024, share: 0.62, drawing: monogram, ground: '#1C1C2E' },
  { name: 'icon-foreground', size: 1024, share: 0.42, drawing: monogram },
  { name: 'icon-monochrome', size: 1024, share: 0.42, drawing: white },
  { name: 'splash', size: 1024, share: 0.9, drawing: monogram },
  { name: 'notification', size: 96, share: 0.9, drawing: white },
  { name: 'favicon', size: 48, share: 0.72, drawing: monogram, ground: '#1C1C2E' },
];

const browser = await launchBrowser();
const page = await browser.newPage();
for (const { name, size, share, drawing, ground = 'transparent' } of icons) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>
    body { margin: 0; height: 100vh; display: grid; place-items: center; background: ${ground}; }
    svg { width: ${share * 100}vw; }
  </style>${drawing}`);
  await page.screenshot({ path: `assets/${name}.png`, omitBackground: true });
}
await browser.close();
