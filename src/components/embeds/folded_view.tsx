import { type ReactNode, useState } from "react";
import { StyleSheet } from "react-native";
import { ShowMoreButton } from "@/components/post/show_more_button";
import { MeasuredView } from "@/platform/views/measured_view";

interface FoldedViewProps {
  /** While it is folded. */
  maxHeight: number;
  /** Its beginning is all that the children draw while it is folded. */
  isCut?: boolean;
  children: (isOpen: boolean) => ReactNode;
}

/** Shows no more than the beginning of something high until it is unfolded. */
export function FoldedView({ maxHeight, isCut = false, children }: FoldedViewProps) {
  const [isTall, setIsTall] = useState(false);
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <MeasuredView
        onHeight={(height) => setIsTall(height > maxHeight - 1)}
        style={!isOpen && [styles.clip, { maxHeight }]}
      >
        {children(isOpen)}
      </MeasuredView>
      {(isTall || isCut) && <ShowMoreButton showMore={!isOpen} onPress={() => setIsOpen(!isOpen)} />}
    </>
  );
}

const styles = StyleSheet.create({ clip: { overflow: "hidden" } });
