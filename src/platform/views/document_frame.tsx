import type { DocumentFrameProps } from "./types/document_frame";

/** A phone shows documents in other apps. */
export const DocumentFrame = (_: DocumentFrameProps) => null;
