/*
 * Reads the command line, builds the web app, and then serves the result.
 */
import { readCommandLine, run, serve } from "../server/command_line.ts";
import { buildWeb, WEB_ROOT } from "./build_web.ts";

await run(async () => {
  const options = readCommandLine();
  buildWeb();
  await serve({ ...options, webRoot: WEB_ROOT });
});
