import { buildWeb, WEB_ROOT } from "./build_web.ts";

buildWeb();
process.argv.push("--web-root", WEB_ROOT);
await import("../server/main.ts");
