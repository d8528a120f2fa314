/** Screen readers pronounce the page by it, and browsers choose the form of Chinese and Japanese characters. */
export function setPageLanguage(locale: string): void {
  document.documentElement.lang = locale;
}
