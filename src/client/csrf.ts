import { restClient } from "@/client/rest_client";
import { getCookies } from "@/platform/network/cookies";

const CSRF_COOKIE = "VEVIRI";

/** Completes in every case: without the token the server refuses changes, and says so. */
export async function setCSRFFromCookie(url: string): Promise<void> {
  try {
    const cookies = await getCookies(new URL(url).origin);
    const token = cookies.get(CSRF_COOKIE);
    if (token) {
      restClient.setCSRF(token);
    }
  } catch {}
}
