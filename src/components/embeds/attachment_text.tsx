/*
 * Draws a text inside a fold and decides how much of it is worked out. While folded, Markdown gets
 * SCREENFUL as its limit; opening passes undefined, which also overrides any limit that came in
 * with the look.
 */
import { FoldedView } from "@/components/embeds/folded_view";
import type { AttachmentLook } from "@/components/embeds/message_attachment";
import { Markdown } from "@/components/markdown/markdown";
import { useSelector } from "@/components/store_hooks";
import { isOverlong, SCREENFUL } from "@/model/markdown/beginning";
import { getDimensions } from "@/selectors/device";
import { getMarkdownDialect } from "@/selectors/markdown";
import type { StoreState } from "@/state/types/store";

/**
 * On a device 800 high this gives 0.4 * 800 + 60 = 380.
 */
const getMostHeight = (state: StoreState) => Math.round(0.4 * getDimensions(state).deviceHeight + 60);

/** A text that can be unfolded if it is long. */
export function AttachmentText({ value, ...look }: AttachmentLook & { value: string }) {
  const maxHeight = useSelector(getMostHeight);
  // A text cut short may measure less than maxHeight, so the fold must be told to offer its
  // button.
  const isCut = isOverlong(value, useSelector(getMarkdownDialect));
  return (
    <FoldedView maxHeight={maxHeight} isCut={isCut}>
      {(isOpen) => <Markdown {...look} value={value} mostWork={isOpen ? undefined : SCREENFUL} />}
    </FoldedView>
  );
}
