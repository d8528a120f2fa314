const RETRY_MS = 3000;

const known = new Set<string>();

/** The browser never asks again for a font that it could not get. */
function addFont(name: string, file: number): void {
  const font = new FontFace(name, `url(${file})`, { display: "block" });
  document.fonts.add(font);
  font.loaded.catch(() => {
    setTimeout(() => {
      document.fonts.delete(font);
      addFont(name, file);
    }, RETRY_MS);
  });
}

/** The browser loads a font with the first text that is set in it, and keeps the place free until then. */
export function useIconFont(name: string, file: number): boolean {
  if (!known.has(name)) {
    known.add(name);
    addFont(name, file);
  }
  return true;
}
