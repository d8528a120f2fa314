import { getDocumentAsync } from "expo-document-picker";
import {
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  type MediaType,
  requestCameraPermissionsAsync,
} from "expo-image-picker";

import { stat } from "./file_system";
import { pathOf } from "./native_paths";
import type { PickAnswer, PickRequest } from "./types/pickers";

const MEDIA_TYPES: Record<PickRequest["mediaType"], MediaType[]> = {
  photo: ["images"],
  video: ["videos"],
  mixed: ["images", "videos"],
};

const QUALITY = 0.8;

export async function launchCamera({ mediaType }: PickRequest): Promise<PickAnswer> {
  if (!(await requestCameraPermissionsAsync()).granted) {
    return "denied";
  }
  return answerOf(await launchCameraAsync({ mediaTypes: MEDIA_TYPES[mediaType], quality: QUALITY }));
}

export async function launchLibrary({ mediaType }: PickRequest): Promise<PickAnswer> {
  return answerOf(await launchImageLibraryAsync({ mediaTypes: MEDIA_TYPES[mediaType], quality: QUALITY }));
}

/** The type is a media type, "*" standing for any. */
export async function pickDocument(type: string, _maxFileSize?: number): Promise<PickAnswer> {
  const { assets } = await getDocumentAsync({ type, copyToCacheDirectory: true });
  const file = assets?.[0];
  return file ? describe(file.uri, file.name, file.mimeType) : "cancelled";
}

/** The pickers copy into the system's cache, which the system empties. */
export async function forgetPickedFiles(): Promise<void> {}

function answerOf({ assets }: ImagePickerResult): PickAnswer | Promise<PickAnswer> {
  const file = assets?.[0];
  return file ? describe(file.uri, file.fileName, file.mimeType) : "cancelled";
}

async function describe(uri: string, name?: string | null, type?: string): Promise<PickAnswer> {
  const path = pathOf(uri);
  const fileName = name ?? path.slice(path.lastIndexOf("/") + 1);
  return { uri: path, path, fileName, fileSize: (await stat(path))?.size ?? 0, type: type ?? "" };
}
