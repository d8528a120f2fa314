import { expect, test } from "vitest";
import english from "@/i18n/catalogues/en.json";
import { getFormatter } from "@/i18n/formatter";
import type { MessageCatalogue } from "@/i18n/message";
import { loadTranslations } from "@/i18n/translations";

const en: MessageCatalogue = english;

/**
 * How many texts each language has, and how many of them are the English ones: names, words that it has taken over, and
 * in Korean and Dutch what nobody has translated.
 */
const SIZES: [locale: string, texts: number, sameAsEnglish: number][] = [
  ["en", 567, 567],
  ["de", 548, 34],
  ["es", 547, 6],
  ["fr", 547, 14],
  ["it", 547, 26],
  ["ja", 547, 12],
  ["ko", 522, 245],
  ["nl", 522, 346],
  ["pl", 522, 14],
  ["pt-BR", 522, 16],
  ["ro", 522, 10],
  ["ru", 522, 8],
  ["tr", 522, 3],
  ["uk", 522, 15],
  ["zh-CN", 522, 3],
  ["zh-TW", 522, 2],
];

/** Some translations have these, and English hasn't. */
const OWN_IDS =
  /^(intro_messages\.(channel|group)|mobile\.account\.settings\.cancel|mobile\.share_extension\.account)$/;

const namesIn = (text: string): string[] =>
  [...text.matchAll(/(?<!(?:one|other) )\{(\w+)/g)].map(([, name = ""]) => name);

/** Chinese and Japanese write words without blanks. In two texts what follows stands on a line of its own. */
const NEEDS_NO_BLANK = /^(ja|zh)|^tr about\.fleetEditionLearn$|^uk post_body\.commentedOn$/;

const LISTS = { monthNames: 12, monthNamesShort: 12, dayNames: 7, dayNamesShort: 7 };

/** These are shown in capitals, by rules that know no language. */
const HEADER =
  /^sidebar\.(channels|direct|favorite|pg|types\.recent)$|^mobile\.channel_list\.(channels|members|not_member|unreads)$/;

/** Keep the letters with a cedilla in place of a comma, as they were given. */
const WITH_CEDILLA = /dnd$|failed_delete$|announcement_banner|out_of_channel_mentions\.(link\.and|message\.)/;

/** What readers of one language would see at once. */
const SLIPS: Record<string, (text: string, id: string) => boolean> = {
  fr: (text) => /[^\u00a0][?!»]|\p{L} ?:(?!\/\/)|«(?!\u00a0)/u.test(text),
  ro: (text, id) => /[şţ]/i.test(text) && !WITH_CEDILLA.test(id),
  tr: (text, id) => HEADER.test(id) && text.toUpperCase() !== text.toLocaleUpperCase("tr"),
};

function findFaults(locale: string, id: string, text: string): string[] {
  const base = en[id] ?? text;
  const values = Object.fromEntries(namesIn(base).map((name, place) => [name, 1000 + place]));
  const fill = (language: string) => getFormatter(language).formatMessage({ id }, values);
  const { length: boldMarks } = text.split("**");
  const isJoined = (edge: RegExp) => edge.test(base) && !NEEDS_NO_BLANK.test(`${locale} ${id}`);
  const faults = {
    "is unknown": !Object.hasOwn(en, id) && !OWN_IDS.test(id),
    "is empty": text.trim() === "",
    // What can't be filled shows in English.
    "can't be filled": /[{}]/.test(fill(locale)) || (text !== base && fill(locale) === fill("en")),
    "must name the vendor once": /\{vendor\}/.test(base) && !/^[^{}]*\{vendor\}[^{}]*$/.test(text),
    "has other bold words": boldMarks !== 1 && boldMarks !== base.split("**").length,
    "runs into what stands before it": isJoined(/^ /) && !/^\s/.test(text),
    "runs into what stands behind it": isJoined(/ $/) && !/\s$/.test(text),
    "has a slip": SLIPS[locale]?.(text, id) ?? false,
    "has a single character for three dots": text.includes("…"),
    "must say 50": /file_limit$|max_warning$/.test(id) && !text.includes("50"),
  };
  return Object.entries(faults).flatMap(([fault, isFound]) => (isFound ? `${id} ${fault}: "${text}"` : []));
}

test.each(SIZES)("the texts in %s are complete and can be shown", async (locale, size, sameAsEnglish) => {
  await loadTranslations(locale);
  const catalogue: MessageCatalogue = (await import(`./catalogues/${locale}.json`)).default;
  const texts = Object.entries(catalogue);
  expect(texts.flatMap(([id, text]) => findFaults(locale, id, text))).toEqual([]);
  expect(texts).toHaveLength(size);
  expect(texts.filter(([id, text]) => text === en[id])).toHaveLength(sameAsEnglish);
  for (const [list, count] of Object.entries(LISTS)) {
    const names = catalogue[`mobile.calendar.${list}`]?.split(",") ?? [];
    expect(names.filter((name) => name && name === name.trim())).toHaveLength(count);
  }
});
