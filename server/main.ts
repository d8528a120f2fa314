import { parseArgs } from "node:util";
import { DEMO_PASSWORD } from "./seed/demo";
import { startServer } from "./start";

const { values } = parseArgs({
  options: {
    port: { type: "string", default: "8065" },
    host: { type: "string" },
    controls: { type: "boolean" },
    seed: { type: "string", default: "demo" },
    web: { type: "string", default: "dist" },
  },
});

const { url } = await startServer({
  port: Number(values.port),
  host: values.host,
  controls: values.controls,
  seed: values.seed === "large" ? "large" : "demo",
  webRoot: values.web,
});

console.log(`The demo chat server answers at ${url}`);
console.log(`Sign in as maralindqvist with the password ${DEMO_PASSWORD}`);
