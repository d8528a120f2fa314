// Every browser knows the plural rules of all languages.
export {};
