import { getDocumentAsync } from "expo-document-picker";
import { moveAsync } from "expo-file-system/legacy";
import { type ImagePickerOptions, launchCameraAsync, launchImageLibraryAsync } from "expo-image-picker";

import { cacheDirectory, list, makeDirectory, readText, remove, stat, writeText } from "./file_system";
import { pathOf, uriOf } from "./native_paths";
import { findPlaceForPicked, PICKED_DIRECTORY } from "./picked_files";
import type { LeftPicture, PickedFile, PickedMedia } from "./types/pickers";

/*
 * Each picker gives nothing when the person has changed their mind. A file above the greatest size is reported, so
 * that it can be refused, but not kept.
 */

interface PickedCopy {
  uri: string;
  name?: string;
  fileName?: string | null;
  mimeType?: string;
}

const optionsFor = (media: PickedMedia): ImagePickerOptions => ({
  mediaTypes: media === "photo" ? "images" : "videos",
  quality: 0.8,
});

/** Where the camera's app puts what it takes, whether this app still runs or not. */
const CAMERA_DIRECTORY = `${cacheDirectory}/ImagePicker`;
/** What the camera is open for. */
const PURPOSE = `${PICKED_DIRECTORY}/purpose`;

/** With a purpose, `findLeftPicture` has the picture if the system ends the app meanwhile. */
export async function launchCamera(media: PickedMedia, maxFileSize?: number, purpose = "") {
  await remove(CAMERA_DIRECTORY);
  await makeDirectory(PICKED_DIRECTORY);
  await writeText(PURPOSE, purpose);
  try {
    return await keep(await launchCameraAsync(optionsFor(media)), maxFileSize);
  } finally {
    await remove(PURPOSE);
  }
}

/** The package's own `getPendingResultAsync` has nothing once the whole process has ended. */
export async function findLeftPicture(): Promise<LeftPicture | undefined> {
  const purpose = await readText(PURPOSE);
  const picture = (await list(CAMERA_DIRECTORY)).find(({ size }) => size > 0);
  if (!purpose || !picture) {
    return undefined;
  }
  await remove(PURPOSE);
  const file = await keep({ assets: [{ uri: uriOf(picture.path) }] });
  return file && { file, purpose };
}

export const launchLibrary = async (media: PickedMedia, maxFileSize?: number) =>
  keep(await launchImageLibraryAsync(optionsFor(media)), maxFileSize);

/** The type is a media type, "*" standing for any. */
export const pickDocument = async (type: string, maxFileSize?: number) =>
  keep(await getDocumentAsync({ type }), maxFileSize);

/** The pickers copy into the system's cache, which the system empties when it needs room. */
async function keep(
  { assets }: { assets: readonly PickedCopy[] | null },
  maxFileSize = Number.POSITIVE_INFINITY,
): Promise<PickedFile | undefined> {
  const [picked] = assets ?? [];
  if (!picked) {
    return undefined;
  }
  const copy = picked.uri;
  const fileName = picked.name || picked.fileName || pathOf(copy.slice(copy.lastIndexOf("/") + 1));
  const fileSize = (await stat(copy))?.size ?? 0;
  const uri = await findPlaceForPicked();
  await (fileSize > maxFileSize ? remove(copy) : moveAsync({ from: copy, to: uriOf(uri) }));
  return { uri, fileName, fileSize, type: picked.mimeType ?? "" };
}
