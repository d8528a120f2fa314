import type { ErrorLogEntry } from "@/model/types/errors";

/** Some mail programs cut longer links, or don't open them at all. */
const LONGEST_LINK = 2000;
/** The end of a long stack says least. */
const LONGEST_ENTRY = 1000;

const write = ({ date, error }: ErrorLogEntry): string =>
  [date, error?.message ?? "", error?.stack ?? ""].join("\n").slice(0, LONGEST_ENTRY);

/** Half a sign, as a cut can leave it, has no place in a link. */
const encode = (text: string): string => encodeURIComponent(text.replace(/\p{Surrogate}/gu, "?"));

/** The link to a mail with what has gone wrong, oldest first: as much of the latest as fits. */
export function getReportLink(subject: string, errors: readonly ErrorLogEntry[]): string {
  let link = "";
  let text = "";
  for (const added of ["", ...errors.toReversed().map(write)]) {
    text = added && text ? `${added}\n\n${text}` : added;
    const longer = `mailto:?subject=${encode(subject)}&body=${encode(text)}`;
    if (longer.length > LONGEST_LINK) {
      return link;
    }
    link = longer;
  }
  return link;
}
