import { Modal, View } from "react-native";
import type { WindowLayerProps } from "./types/window_layer";

/** Covers the whole window for as long as it is mounted, above the screens and every earlier layer. */
export function WindowLayer({ label, onBack, children }: WindowLayerProps) {
  return (
    <Modal transparent statusBarTranslucent navigationBarTranslucent onRequestClose={onBack}>
      <View style={{ flex: 1 }} accessibilityViewIsModal accessibilityLabel={label}>
        {children}
      </View>
    </Modal>
  );
}
