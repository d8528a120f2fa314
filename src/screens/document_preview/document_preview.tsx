import type { ScreenProps } from "@/components/navigator/screen_props";
import { ThemedScreenContainer } from "@/components/screen_container/themed_screen_container";
import { DocumentFrame } from "@/platform/views/document_frame";

/** A document where the system shows it inside the app. */
export const DocumentPreview = ({ uri, caption }: ScreenProps["DocumentPreview"]) => (
  <ThemedScreenContainer>
    <DocumentFrame uri={uri} title={caption} />
  </ThemedScreenContainer>
);
