import { useState } from "react";
import { StyleSheet } from "react-native";
import type { AttachmentLook } from "@/components/embeds/message_attachment";
import { Markdown } from "@/components/markdown/markdown";
import { ShowMoreButton } from "@/components/post/show_more_button";
import { useSelector } from "@/components/store_hooks";
import { isOverlong, SCREENFUL } from "@/model/markdown/beginning";
import { MeasuredView } from "@/platform/views/measured_view";
import { getDimensions } from "@/selectors/device";
import { getMarkdownDialect } from "@/selectors/markdown";
import type { StoreState } from "@/state/types/store";

const getMostHeight = (state: StoreState) => Math.round(0.4 * getDimensions(state).deviceHeight + 60);

/** A text that can be unfolded if it is long. */
export function AttachmentText({ value, ...look }: AttachmentLook & { value: string }) {
  const maxHeight = useSelector(getMostHeight);
  const isOverlongText = isOverlong(value, useSelector(getMarkdownDialect));
  /** An integration may have written another text since. */
  const [tallText, setTallText] = useState<string>();
  const isLong = isOverlongText || tallText === value;
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <MeasuredView
        key={value}
        onHeight={(height) => height > maxHeight - 1 && setTallText(value)}
        style={!isOpen && [styles.clip, { maxHeight }]}
      >
        <Markdown {...look} value={value} mostWork={isOpen ? undefined : SCREENFUL} />
      </MeasuredView>
      {isLong && <ShowMoreButton showMore={!isOpen} onPress={() => setIsOpen(!isOpen)} />}
    </>
  );
}

const styles = StyleSheet.create({ clip: { overflow: "hidden" } });
