const reader = document.createElement("textarea");

/** Takes the place of the library that the markdown parser asks, whose list of all names is a twentieth of the app. */
export function decodeHTMLStrict(entity: string): string {
  reader.innerHTML = entity;
  const text = reader.value;
  // Browsers take old names without their semicolon, and would read the one of § in "&section;".
  return /.;$/.test(text) ? entity : text;
}
