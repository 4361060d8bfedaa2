const { readFileSync } = require('node:fs');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('woff2');

// A module runs when it is first used: `npm run phone` tells how many the tab strip needs.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

const { RAZUDE_STAGE: stage, ...env } = process.env;

// The build's settings are written into a module, which Metro would go on taking from its cache.
const settings = Object.entries(env).filter(([name]) => name.startsWith('RAZUDE_'));
config.cacheVersion = JSON.stringify([
  settings,
  readFileSync(`${__dirname}/app.config.ts`, 'utf8'),
]);

config.resolver.resolveRequest = (context, name, platform) => {
  // `npm run shot -- Some.stage.tsx` photographs one component: it stands in for the whole app.
  if (stage && name === '@/shell/App') return { type: 'sourceFile', filePath: stage };
  if (name === '../locales/index.js' && context.originModulePath.includes('/zod/')) {
    return { type: 'sourceFile', filePath: `${__dirname}/scripts/zodLocales.js` };
  }
  if (platform === 'web' && name.endsWith('/utils/measureLayout')) {
    return { type: 'sourceFile', filePath: `${__dirname}/scripts/flashListLayout.js` };
  }
  return context.resolveRequest(context, name, platform);
};

module.exports = config;
