import type { StoreState } from "@/state/types/store";
import type { PostDraft } from "@/state/types/views";

type DraftContent = Pick<PostDraft, "draft" | "files">;

/** Where a text is written: in a channel or, with a root post's id, in a thread of it. */
export interface DraftPlace {
  channelId: string;
  rootId: string;
}

// One record for all, so that a screen that compares drafts sees no change.
const EMPTY_DRAFT: DraftContent = { draft: "", files: [] };

export function getDraftForChannel(state: StoreState, channelId: string): DraftContent {
  return state.views.channel.drafts[channelId] ?? EMPTY_DRAFT;
}

export function getThreadDraft(state: StoreState, rootId: string): DraftContent {
  return state.views.thread.drafts[rootId] ?? EMPTY_DRAFT;
}

export function getDraft(state: StoreState, { channelId, rootId }: DraftPlace): DraftContent {
  return rootId ? getThreadDraft(state, rootId) : getDraftForChannel(state, channelId);
}
