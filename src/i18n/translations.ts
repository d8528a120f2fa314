import en from "@/i18n/catalogues/en.json";
import type { MessageCatalogue } from "@/i18n/message";

export const DEFAULT_LOCALE = "en";

/** Catalogues that are read the first time someone asks for their code. */
const translations: Readonly<Record<string, () => MessageCatalogue>> = {};

const catalogues = new Map<string, MessageCatalogue>([[DEFAULT_LOCALE, en]]);
const languages = new Set([DEFAULT_LOCALE]);

const languageOf = (locale: string): string => locale.split("-", 1)[0]?.toLowerCase() ?? "";

function loadLocaleCatalogue(locale: string): void {
  if (!Object.hasOwn(translations, locale)) {
    return;
  }
  try {
    const catalogue = translations[locale]?.();
    if (catalogue) {
      catalogues.set(locale, catalogue);
      languages.add(languageOf(locale));
    }
  } catch {
    // A catalogue that can't be read must not take the screen with it: English shows, the next request tries again.
  }
}

/** The catalogue of exactly this code, never merged with English; English for a code without one. */
export function getTranslations(locale?: string): MessageCatalogue {
  const code = locale ?? "";
  if (!catalogues.has(code)) {
    loadLocaleCatalogue(code);
  }
  return catalogues.get(code) ?? en;
}

/** Whether number and plural rules of the locale's language are in use, which is so once a catalogue of it was read. */
export const isLanguageLoaded = (locale: string): boolean => languages.has(languageOf(locale));

/** A text for places without a formatter, such as alerts: as stored, English where the language lacks it. */
export function getLocalizedMessage(locale: string | undefined, id: string): string | undefined {
  const catalogue = getTranslations(locale);
  const own = Object.hasOwn(catalogue, id) ? catalogue[id] : undefined;
  return own || (Object.hasOwn(en, id) ? (en as MessageCatalogue)[id] : undefined);
}
