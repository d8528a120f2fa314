import type { ScreenProps } from "@/components/navigator/screen_props";
import { DocumentFrame } from "@/platform/views/document_frame";

/** A document where the system shows it inside the app. */
export const DocumentPreview = ({ uri, caption }: ScreenProps["DocumentPreview"]) => (
  <DocumentFrame uri={uri} title={caption} />
);
