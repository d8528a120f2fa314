/*
 * Reads the command line and serves by it, both within `run`.
 */
import { readCommandLine, run, serve } from "./command_line";

await run(() => serve(readCommandLine()));
