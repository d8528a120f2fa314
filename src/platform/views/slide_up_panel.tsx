import { TrueSheet } from "@lodev09/react-native-true-sheet";
import { type ComponentRef, useImperativeHandle, useRef } from "react";
import { ScrollView, useWindowDimensions } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { getBottomMargin, getPanelPlaces } from "./panel_places";
import type { SlideUpPanelProps } from "./types/slide_up_panel";

/** A sheet that rises from the bottom of the window and can be dragged. The system decides where it comes to rest. */
export function SlideUpPanel({
  ref,
  header,
  allowStayMiddle: _theSystemDecides,
  widthBeside: _theSystemCentres,
  onRequestClose,
  children,
  ...place
}: SlideUpPanelProps) {
  const sheet = useRef<ComponentRef<typeof TrueSheet>>(null);
  const content = useRef<ScrollView>(null);
  const { height } = useWindowDimensions();
  const { bottom } = useSafeAreaInsets();
  const { top, middle } = getPanelPlaces(height, getBottomMargin(bottom), place);
  useImperativeHandle(ref, () => ({
    closeWithAnimation: () => void sheet.current?.dismiss(),
    scrollToTop: () => content.current?.scrollTo({ y: 0, animated: false }),
  }));
  // From the lowest to the highest, or the sheet jumps under the finger.
  const detents = [...new Set([middle, Math.min(top, middle)].map((offset) => (height - offset) / height))];
  return (
    <TrueSheet
      ref={sheet}
      initialDetentIndex={0}
      detents={detents}
      grabber={false}
      dimmed
      cornerRadius={2}
      backgroundColor="white"
      header={header}
      scrollableRef={content}
      onDidDismiss={onRequestClose}
      // As high as the sheet, or the end of a long list lies behind the edge.
      style={{ flex: 1 }}
    >
      <ScrollView ref={content} nestedScrollEnabled keyboardShouldPersistTaps="always">
        {children}
      </ScrollView>
    </TrueSheet>
  );
}
