import type Typograf from 'typograf';

let engine: Typograf | undefined;

// Loaded at the first press: building its rules would slow down every start of the app.
function typografEngine(): Typograf {
  if (!engine) {
    const loaded = require('typograf');
    const Engine = (loaded.default ?? loaded) as typeof Typograf;
    engine = new Engine({ locale: ['ru', 'en-US'] });
  }
  return engine;
}

export function applyTypograf(text: string): string {
  return text.trim() ? typografEngine().execute(text) : text;
}
