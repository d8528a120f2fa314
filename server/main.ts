import { parseArgs } from "node:util";
import { DEMO_MFA_SECRET, DEMO_MFA_USER, DEMO_PASSWORD, DEMO_USER } from "./seed/demo";
import { GENERATED_USER } from "./seed/generated";
import { startServer } from "./start";

const { values } = parseArgs({
  options: {
    port: { type: "string", default: "8065" },
    host: { type: "string" },
    seed: { type: "string", default: "demo" },
    controls: { type: "boolean" },
    "web-root": { type: "string", default: "dist" },
  },
});
const isLarge = values.seed === "large";

const { url } = await startServer({
  port: Number(values.port),
  host: values.host,
  seed: isLarge ? "large" : "demo",
  controls: values.controls,
  webRoot: values["web-root"],
});

console.log(`The demo chat server answers at ${url.replace("127.0.0.1", "localhost")}

  Sign in as  ${isLarge ? GENERATED_USER : DEMO_USER}
  Password    ${DEMO_PASSWORD}`);
if (!isLarge) {
  console.log(`
Everybody in the demo has this password: open a second window as tomasokafor and write to yourself.
${DEMO_MFA_USER} also needs a code; the key for an authenticator app is ${DEMO_MFA_SECRET}`);
}
