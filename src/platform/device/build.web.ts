/** The page's first script, which every build names anew. */
export const ownScript = globalThis.document?.querySelector("script[src]")?.getAttribute("src");

/** Loads the page anew when the server has another build by now, and perhaps no longer the files of this one. */
export async function followNewBuild(): Promise<void> {
  const page = await fetch("/", { cache: "no-cache" }).then(
    (answer) => answer.text(),
    () => "",
  );
  const [, newest] = /<script src="([^"]+)"/.exec(page) ?? [];
  if (newest && newest !== ownScript) {
    location.reload();
    // Whoever has unsaved work may stay, and isn't asked again.
    await new Promise(() => {});
  }
}
