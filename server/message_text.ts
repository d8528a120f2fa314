const CODE = /```[\s\S]*?(?:```|$)|`[^`\n]*`/g;
const PICTURE = /!\[[^[\]]*\]\(([^\s()]+)(?:\s[^()]*)?\)/g;
/** Only an address that stands by itself gets a preview, and without the sign that ends the sentence. */
const LINK = /(?:^|\s)(https?:\/\/\S*[\w/#&=%~+-])/;

/** In code, nothing has a meaning of its own. */
export function withoutCode(message: string): string {
  return message.replace(CODE, " ");
}

export function findPictures(message: string): string[] {
  return Array.from(withoutCode(message).matchAll(PICTURE), ([, url = ""]) => url);
}

export function findFirstLink(message: string): string | undefined {
  return LINK.exec(withoutCode(message).replace(PICTURE, " "))?.[1];
}

export function findEmojiNames(message: string): string[] {
  return Array.from(message.matchAll(/:([a-z0-9_+-]+):/g), ([, name = ""]) => name);
}

export function findChannelNames(message: string): string[] {
  return Array.from(withoutCode(message).matchAll(/(?<!\w)~([a-z0-9][a-z0-9_-]*)/g), ([, name = ""]) => name);
}

/** In small letters, each with and without the stops that may belong to the sentence. */
export function readAtNames(message: string): Set<string> {
  const names = new Set<string>();
  for (const [, name = ""] of withoutCode(message).matchAll(/(?<!\w)@([\w.-]+)/g)) {
    names.add(name.toLowerCase());
    names.add(name.toLowerCase().replace(/[.-]+$/, ""));
  }
  return names;
}
