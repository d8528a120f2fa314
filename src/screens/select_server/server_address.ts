/*
 * Turns what a user types as a server into an address to connect to, and reads from a server's
 * config whether it offers single sign-on.
 */
import { stripTrailingSlashes } from "@/model/links/url_utils";
import type { StoreState } from "@/state/types/store";

function parse(text: string): URL | undefined {
  try {
    const url = new URL(text);
    return url.host && url.protocol !== "file:" ? url : undefined;
  } catch {
    return undefined;
  }
}

/** The address to try first: always the encrypted one, without query and closing slashes. */
export function getServerAddress(text: string): string {
  const url = parse(text) ?? parse(`https://${stripTrailingSlashes(text)}`);
  if (!url) {
    return "";
  }
  const scheme = url.protocol === "http:" ? "https:" : url.protocol;
  return stripTrailingSlashes(`${scheme}//${url.host}${url.pathname}`);
}

export function offersSingleSignOn(config: StoreState["entities"]["general"]["config"]): boolean {
  return [config.EnableSaml, config.EnableSignUpWithGitLab, config.EnableSignUpWithOffice365].includes(
    "true",
  );
}
