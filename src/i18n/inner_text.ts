/** A title as it reads within a sentence. German keeps the capitals of its nouns, and of "Sie". */
export const toInnerText = (locale: string, title: string): string =>
  locale === "de" ? title : title.toLowerCase();
