const { resolve } = require("node:path");
const { getDefaultConfig } = require("expo/metro-config");

const config = getDefaultConfig(__dirname);

// Browser tests of single layers bundle an entry of their own in place of the app's.
const entry = process.env.APP_ENTRY;
if (entry) {
  config.resolver.resolveRequest = (context, name, platform) =>
    context.resolveRequest(context, name === "@/shell/entry" ? resolve(__dirname, entry) : name, platform);
}

module.exports = config;
