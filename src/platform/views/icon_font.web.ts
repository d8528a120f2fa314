const known = new Set<string>();

/** The browser loads a font with the first text that is set in it, and keeps the place free until then. */
export function useIconFont(name: string, file: number): boolean {
  if (!known.has(name)) {
    known.add(name);
    document.fonts.add(new FontFace(name, `url(${file})`, { display: "block" }));
  }
  return true;
}
