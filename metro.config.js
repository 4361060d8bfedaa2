const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('woff2');

// `npm run shot -- Some.stage.tsx` photographs one component: it stands in for the whole app.
const stage = process.env.RAZUDE_STAGE;
if (stage) {
  config.resolver.resolveRequest = (context, name, platform) =>
    name === '@/app/App'
      ? { type: 'sourceFile', filePath: stage }
      : context.resolveRequest(context, name, platform);
}

module.exports = config;
