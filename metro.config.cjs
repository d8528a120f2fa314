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

const MARKDOWN_LIBRARIES = ["entities", "linkify-it", "mdurl", "punycode.js", "uc.micro"];

function findOwn(name, platform) {
  if (platform === "web" && MARKDOWN_LIBRARIES.includes(name)) {
    return "src/platform/views/markdown_libraries.web.ts";
  }
  // Browser tests of single layers bundle an entry of their own in place of the app's.
  return name === "@/shell/entry" ? process.env.APP_ENTRY : undefined;
}
config.resolver.resolveRequest = (context, name, platform) => {
  const own = findOwn(name, platform);
  return context.resolveRequest(context, own ? resolve(__dirname, own) : name, platform);
};

module.exports = config;
