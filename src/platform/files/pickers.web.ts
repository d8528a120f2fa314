import { findPlaceForPicked } from "./picked_files";
import { writeFile } from "./stored_files.web";
import type { LeftPicture, PickedFile, PickedMedia } from "./types/pickers";

/*
 * Each picker gives nothing when the person has changed their mind. A file above the greatest size is reported, so
 * that it can be refused, but not kept.
 */

const ACCEPT = { photo: "image/*", video: "video/*" };

export const launchCamera = (media: PickedMedia, maxFileSize?: number, _purpose?: string) =>
  pick({ accept: ACCEPT[media], capture: "environment" }, maxFileSize);

/** A page that the browser has ended gets no files. */
export const findLeftPicture = async (): Promise<LeftPicture | undefined> => undefined;

export const launchLibrary = (media: PickedMedia, maxFileSize?: number) =>
  pick({ accept: ACCEPT[media] }, maxFileSize);

/** The type is a media type, "*" standing for any. */
export const pickDocument = (type: string, maxFileSize?: number) =>
  pick({ accept: type === "*/*" ? "" : type }, maxFileSize);

async function pick(
  filter: Partial<Pick<HTMLInputElement, "accept" | "capture">>,
  maxFileSize = Number.POSITIVE_INFINITY,
): Promise<PickedFile | undefined> {
  const input = Object.assign(document.createElement("input"), { type: "file", ...filter });
  const closed = new Promise<void>((resolve) => {
    input.addEventListener("change", () => resolve());
    input.addEventListener("cancel", () => resolve());
  });
  input.click();
  await closed;
  const file = input.files?.[0];
  if (!file) {
    return undefined;
  }
  const uri = await findPlaceForPicked();
  if (file.size <= maxFileSize) {
    await writeFile(uri, file);
  }
  return { uri, fileName: file.name, fileSize: file.size, type: file.type };
}
