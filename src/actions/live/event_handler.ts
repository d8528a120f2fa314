import type { News } from "@/actions/late_answers";
import type { WebSocketMessage } from "@/client/websocket_client";
import { AppEventEmitter, type AppEvents } from "@/model/app_event_emitter";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { RoleRecord } from "@/model/types/roles";
import type { TeamRecord } from "@/model/types/teams";
import type { Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { readJson } from "@/utils/parse_json";

/** A record fits once `SUBJECTS` of `late_answers.ts` lists it as news, which late answers then can't undo. */
export type Step = News | Operation<unknown>;

/** What follows from an event, step by step, given the state in which it arrives. */
export type EventHandler = (event: WebSocketMessage, state: StoreState) => Step[];

/** The records that travel as JSON texts, by the field that holds them. */
interface SentRecords {
  post: PostRecord;
  channel: ChannelRecord;
  channelMember: ChannelMemberRecord;
  team: TeamRecord;
  role: RoleRecord;
  preference: PreferenceRecord;
  preferences: PreferenceRecord[];
  reaction: ReactionRecord;
  emoji: CustomEmojiRecord;
  dialog: unknown;
}

/** Throws at a text that is no record, which ends the handling of the event. */
export function read<Field extends keyof SentRecords>(
  { data }: WebSocketMessage,
  field: Field,
): SentRecords[Field] {
  return readJson(String(data[field]));
}

export const emit =
  <Event extends keyof AppEvents>(event: Event, ...values: AppEvents[Event]): Operation =>
  () =>
    AppEventEmitter.emit(event, ...values);
