/*
 * Looks up message drafts by channel or thread, falling back to the shared EMPTY_DRAFT so that a
 * missing draft yields the same object each time.
 */
import { EMPTY_DRAFT } from "@/state/reducers/views/drafts";
import type { StoreState } from "@/state/types/store";
import type { DraftPlace, PostDraft } from "@/state/types/views";

export function getDraftForChannel(state: StoreState, channelId: string): PostDraft {
  return state.views.channel.drafts[channelId] ?? EMPTY_DRAFT;
}

export function getThreadDraft(state: StoreState, rootId: string): PostDraft {
  return state.views.thread.drafts[rootId] ?? EMPTY_DRAFT;
}

/**
 * A root id selects the thread's draft; without one the channel's is used.
 */
export function getDraft(state: StoreState, { channelId, rootId }: DraftPlace): PostDraft {
  return rootId ? getThreadDraft(state, rootId) : getDraftForChannel(state, channelId);
}
