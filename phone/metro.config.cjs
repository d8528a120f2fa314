const { join } = require("node:path");
const config = require("../metro.config.cjs");

/** These draw on a thread of the system's own, which only a phone has. */
const FOR_FINGERS = [
  "react-native-gesture-handler",
  "react-native-reanimated",
  "react-native-worklets",
  "react-native-zoom-toolkit",
];

config.resolver.resolveRequest = (context, name, platform) =>
  FOR_FINGERS.includes(name)
    ? { type: "sourceFile", filePath: join(__dirname, "for_fingers.tsx") }
    : context.resolveRequest(context, name, platform);

module.exports = config;
