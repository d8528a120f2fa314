const collators = new Map<string, Intl.Collator>();

function createCollator(locale: string): Intl.Collator {
  for (const candidate of [locale, locale.split(/[-_]/)[0]]) {
    try {
      if (candidate) {
        return new Intl.Collator(candidate, { numeric: true });
      }
    } catch {
      // Locales come from the users' records, and the platform refuses an ill-formed one such as "en_US".
    }
  }
  return new Intl.Collator("en", { numeric: true });
}

/** The order of texts for readers of the locale, in which 2 comes before 10. */
export function getCollator(locale: string): Intl.Collator {
  let collator = collators.get(locale);
  if (!collator) {
    collator = createCollator(locale);
    collators.set(locale, collator);
  }
  return collator;
}

export function compareText(locale: string, a: string, b: string): number {
  return getCollator(locale).compare(a, b);
}

let defaultLocale: string | undefined;
let defaultCollator: Intl.Collator | undefined;

export function setDefaultOrder(locale: string): void {
  defaultLocale = locale;
  defaultCollator = undefined;
}

/** The order of texts in the language that the app speaks. */
export function compareDefault(a: string, b: string): number {
  defaultCollator ??= new Intl.Collator(defaultLocale);
  return defaultCollator.compare(a, b);
}
