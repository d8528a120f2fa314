import { getContentUriAsync } from "expo-file-system/legacy";
import { startActivityAsync } from "expo-intent-launcher";
import { uriOf } from "./native_paths";
import type { DocumentRequest, OpenedDocument } from "./types/document_viewer";

const GRANT_READ = 1;

/** Hands a file to the app that shows such files. Fails when the phone has none. */
export async function openDocument({ path, type }: DocumentRequest): Promise<OpenedDocument> {
  const data = await getContentUriAsync(uriOf(path));
  await startActivityAsync("android.intent.action.VIEW", { data, type, flags: GRANT_READ });
  return { place: "viewer" };
}
