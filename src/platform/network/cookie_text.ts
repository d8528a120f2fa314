/** Cookies, as a page or the system names them. */
export const parseCookies = (text: string): Map<string, string> =>
  new Map(
    text
      .split("; ")
      .filter((pair) => pair.includes("="))
      .map((pair) => {
        const end = pair.indexOf("=");
        return [pair.slice(0, end), pair.slice(end + 1)];
      }),
  );
