import { type SsoType, ViewTypes } from "@/model/constants/view";
import type { SignOnAnswer } from "@/platform/views/types/sign_on_pages";
import { parseJson } from "@/utils/parse_json";

const SESSION_COOKIE = "CVAUTHTOKEN";

/** Where a sign-on of each kind begins on the server, and where it ends. */
export const SIGN_ON_PATHS: Readonly<Record<SsoType, { start: string; end: string }>> = {
  [ViewTypes.GITLAB]: { start: "/oauth/gitlab/mobile_login", end: "/signup/gitlab/complete" },
  [ViewTypes.SAML]: { start: "/login/sso/saml?action=mobile", end: "/login/sso/saml" },
  [ViewTypes.OFFICE365]: { start: "/oauth/office365/mobile_login", end: "/signup/office365/complete" },
};

/** Whether the page is that very one, whatever its query. */
export function isPage(url: string, page: string): boolean {
  if (!URL.canParse(url) || !URL.canParse(page)) {
    return false;
  }
  const [own, other] = [new URL(url), new URL(page)];
  return own.origin === other.origin && own.pathname === other.pathname;
}

/** The session, or the reason why there is none; neither when the user isn't done yet. */
export function readAnswer({ cookies, text }: SignOnAnswer): { token?: string; refusal?: string } {
  const token = cookies.get(SESSION_COOKIE);
  if (token) {
    return { token };
  }
  const { id, message, status_code } = Object(parseJson(text));
  const isRefusal = id && typeof message === "string" && status_code !== undefined && status_code !== 200;
  return isRefusal ? { refusal: message } : {};
}
