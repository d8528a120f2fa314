/*
 * Takes the place of the libraries that the markdown parser imports. The list of all entities would be a twentieth of
 * the app, and the others 9 kB of the first script, for what browsers know themselves or the parser is told not to do.
 */
const reader = document.createElement("textarea");

export function decodeHTMLStrict(entity: string): string {
  reader.innerHTML = entity;
  const text = reader.value;
  // Browsers take old names without their semicolon, and would read the one of § in "&section;".
  return /.;$/.test(text) ? entity : text;
}

/** Punctuation and symbols, which decide where an emphasis begins. */
export const P = /\p{P}/u;
export const S = /\p{S}/u;

/** Each parser makes one for its option "linkify", which is off. */
export class LinkifyIt {}
