import { saveToDownloads } from "./downloads_folder.web";
import { readFile, showFile } from "./stored_files.web";
import type { DocumentRequest, OpenedDocument } from "./types/document_viewer";

/**
 * Only what the server sends as a PDF is shown. Most other kinds a browser can't show, and those that it can might run
 * scripts that read the session.
 */
export async function openDocument({ path, name, type }: DocumentRequest): Promise<OpenedDocument> {
  const file = await readFile(path);
  const uri = file?.type === "application/pdf" && navigator.pdfViewerEnabled && (await showFile(path));
  if (uri) {
    return { place: "frame", uri };
  }
  await saveToDownloads(path, name, type);
  return { place: "downloads" };
}
