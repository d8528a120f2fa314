const { resolve } = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// A module runs when something of it is first used, so the app starts without what only later screens need.
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: true, inlineRequires: true },
});

// Modules are kept with the settings that were written into them: another server needs others.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith("EXPO_PUBLIC_"));
config.cacheVersion = `${config.cacheVersion ?? ""}${JSON.stringify(settings.sort())}`;

// Browser tests of single layers bundle an entry of their own in place of the app's.
const entry = process.env.APP_ENTRY;
if (entry) {
  config.resolver.resolveRequest = (context, name, platform) =>
    context.resolveRequest(context, name === "@/shell/entry" ? resolve(__dirname, entry) : name, platform);
}

module.exports = config;
