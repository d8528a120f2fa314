import { buildHarness, buildWeb } from "../scripts/build_web.ts";

/** What the tests open is built first, unless it has been. */
export default function buildPages(): void {
  buildWeb();
  buildHarness();
}
