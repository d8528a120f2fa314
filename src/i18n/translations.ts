import en from "@/i18n/catalogues/en.json";
import type { MessageCatalogue } from "@/i18n/message";

export const DEFAULT_LOCALE = "en";

type TextFile = () => Promise<{ default: MessageCatalogue }>;

/**
 * Catalogues are translated elsewhere and replaced as a whole; what they lack stands among the additions. In the browser
 * each file is a script of its own, so that nobody loads texts in a language that they don't read.
 */
const translations = new Map<string, readonly TextFile[]>([
  ["de", [() => import("@/i18n/catalogues/de.json"), () => import("@/i18n/additions/de.json")]],
  ["es", [() => import("@/i18n/catalogues/es.json"), () => import("@/i18n/additions/es.json")]],
  ["fr", [() => import("@/i18n/catalogues/fr.json"), () => import("@/i18n/additions/fr.json")]],
  ["it", [() => import("@/i18n/catalogues/it.json"), () => import("@/i18n/additions/it.json")]],
  ["ja", [() => import("@/i18n/catalogues/ja.json"), () => import("@/i18n/additions/ja.json")]],
  ["ko", [() => import("@/i18n/catalogues/ko.json"), () => import("@/i18n/additions/ko.json")]],
  ["nl", [() => import("@/i18n/catalogues/nl.json"), () => import("@/i18n/additions/nl.json")]],
  ["pl", [() => import("@/i18n/catalogues/pl.json"), () => import("@/i18n/additions/pl.json")]],
  ["pt-BR", [() => import("@/i18n/catalogues/pt-BR.json"), () => import("@/i18n/additions/pt-BR.json")]],
  ["ro", [() => import("@/i18n/catalogues/ro.json"), () => import("@/i18n/additions/ro.json")]],
  ["ru", [() => import("@/i18n/catalogues/ru.json"), () => import("@/i18n/additions/ru.json")]],
  ["tr", [() => import("@/i18n/catalogues/tr.json"), () => import("@/i18n/additions/tr.json")]],
  ["uk", [() => import("@/i18n/catalogues/uk.json"), () => import("@/i18n/additions/uk.json")]],
  ["zh-CN", [() => import("@/i18n/catalogues/zh-CN.json"), () => import("@/i18n/additions/zh-CN.json")]],
  ["zh-TW", [() => import("@/i18n/catalogues/zh-TW.json"), () => import("@/i18n/additions/zh-TW.json")]],
]);

/** The signs of traditional Chinese: its script, or a region that writes it. */
const TRADITIONAL = /^zh-(?!hans).*\b(hant|hk|mo|tw)\b/i;

/**
 * The one of our languages that a reader of the given locale reads: German for "de-AT", Brazilian Portuguese for "pt",
 * English for "fi", which we don't have.
 */
export function findLocale(wanted: string): string {
  if (wanted === DEFAULT_LOCALE || translations.has(wanted)) {
    return wanted;
  }
  if (TRADITIONAL.test(wanted)) {
    return "zh-TW";
  }
  const languageOf = (locale: string) => locale.split("-", 1)[0]?.toLowerCase();
  const locales = [...translations.keys()];
  return locales.find((locale) => languageOf(locale) === languageOf(wanted)) ?? DEFAULT_LOCALE;
}

const catalogues = new Map<string, MessageCatalogue>([[DEFAULT_LOCALE, en]]);

/** Fails without a network, unless the texts are there already. */
export async function loadTranslations(locale: string): Promise<void> {
  const files = translations.get(locale);
  if (files && !catalogues.has(locale)) {
    const texts = await Promise.all(files.map((load) => load()));
    catalogues.set(locale, Object.assign({}, ...texts.map((file) => file.default)));
  }
}

/** The texts of exactly this code, never merged with English; English for a code whose texts are not loaded. */
export const getTranslations = (locale?: string): MessageCatalogue => catalogues.get(locale ?? "") ?? en;

/** The text as it is stored, if the catalogue of this very code holds one. */
export function findText(locale: string | undefined, id: string): string | undefined {
  const catalogue = getTranslations(locale);
  return Object.hasOwn(catalogue, id) ? catalogue[id] : undefined;
}

/** A text for places without a formatter, such as alerts: as stored, English where the language lacks it. */
export const getLocalizedMessage = (locale: string | undefined, id: string): string | undefined =>
  findText(locale, id) || findText(DEFAULT_LOCALE, id);
