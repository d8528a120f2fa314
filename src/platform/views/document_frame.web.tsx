import type { DocumentFrameProps } from "./types/document_frame";

/** The browser's own viewer for a document, without its list of pages. */
export const DocumentFrame = ({ uri, title }: DocumentFrameProps) => (
  <iframe src={`${uri}#navpanes=0`} title={title} style={{ flex: 1, border: 0 }} />
);
