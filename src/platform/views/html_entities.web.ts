const reader = document.createElement("textarea");

/** Takes the place of the library that the markdown parser asks, whose list of all names is a twentieth of the app. */
export function decodeHTMLStrict(entity: string): string {
  reader.innerHTML = entity;
  return reader.value;
}
