/*
 * Draws a small menu near the upper right corner whose one entry saves the given file to the
 * device. A press calls onStep, hands the file to saveFile, waits for it, and calls onStep again
 * once the saving is over. Nothing is remembered here, so the parent decides when the menu comes
 * and goes.
 */
import { StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { LocalizedText } from "@/components/localized_text";
import { Touchable } from "@/components/touchable";
import { useFormatter } from "@/i18n/formatter_context";
import type { GalleryFile } from "@/model/types/files";
import { MenuView } from "@/platform/views/menu_view";
import { saveFile } from "@/screens/image_preview/save_file";

interface AndroidDownloaderProps {
  file: GalleryFile;
  /** Saving has begun, or is over. */
  onStep: () => void;
}

/** A menu with one entry, which saves the file among the person's own downloads. */
export function AndroidDownloader({ file, onStep }: AndroidDownloaderProps) {
  const formatter = useFormatter();
  const { top } = useSafeAreaInsets();
  const save = async () => {
    // In ImagePreview this call closes the menu, so what follows runs after the component has gone
    // and must not rely on state in it.
    onStep();
    await saveFile(formatter, file);
    // A failed transfer gets here too, because saveFile turns it into a toast and doesn't throw.
    onStep();
  };
  return (
    <MenuView style={[styles.menu, { top: top + 46 }]}>
      <Touchable
        accessibilityRole="menuitem"
        onPress={save}
        hitSlop={4}
        style={styles.item}
        pressedStyle={styles.pressed}
      >
        <LocalizedText id="file_attachment.download" style={styles.text} />
      </Touchable>
    </MenuView>
  );
}

const styles = StyleSheet.create({
  menu: { position: "absolute", right: 0, width: 150, height: 39, backgroundColor: "#3a3a3a" },
  item: { flex: 1, justifyContent: "center", paddingHorizontal: 16 },
  pressed: { backgroundColor: "#555" },
  text: { color: "white", fontSize: 15 },
});
