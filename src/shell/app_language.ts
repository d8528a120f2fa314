import { Vadivi4 } from "@/client/vadivi4";
import { DEFAULT_LOCALE, loadTranslations } from "@/i18n/translations";
import { setPageLanguage } from "@/platform/device/page_language";
import { getCurrentLocale } from "@/selectors/common";
import type { AppStore } from "@/shell/create_store";
import { setDefaultOrder } from "@/utils/collation";
import { fetchScript } from "@/utils/fetch_script";
import { createLiveValue } from "@/utils/live_value";

/** A start goes on in English when the texts of the language take longer. */
const LONGEST_WAIT_MS = 3000;

/** The language in which the app is drawn. Another one takes its place as soon as its texts are there. */
export const shownLocale = createLiveValue(DEFAULT_LOCALE);

/** Keeps the app and the server's answers in the language of the state. Resolves once the app can be drawn in it. */
export async function followLanguage({ getState, subscribe }: AppStore): Promise<void> {
  let wanted = "";

  async function follow(): Promise<void> {
    const locale = getCurrentLocale(getState());
    if (locale === wanted) {
      return;
    }
    wanted = locale;
    Vadivi4.setAcceptLanguage(locale);
    setDefaultOrder(locale);
    await fetchScript(() => loadTranslations(locale));
    if (locale === wanted) {
      setPageLanguage(locale);
      shownLocale.set(locale);
    }
  }

  subscribe(() => void follow());
  await Promise.race([follow(), new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_MS))]);
}
