import type { News } from "@/actions/late_answers";
import type { WebSocketMessage } from "@/client/websocket_client";
import { AppEventEmitter, type AppEvents } from "@/model/app_event_emitter";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";
import type { CustomEmojiRecord } from "@/model/types/emojis";
import type { PostRecord, ReactionRecord } from "@/model/types/posts";
import type { PreferenceRecord } from "@/model/types/preferences";
import type { RoleRecord } from "@/model/types/roles";
import type { TeamRecord } from "@/model/types/teams";
import type { UserRecord } from "@/model/types/users";
import type { ActionRecord, ActionType, Operation } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { readJson } from "@/utils/parse_json";

/** Late answers would undo it. No record has the field, whose name is what the type check then says. */
type UnlistedRecord = ActionRecord<Exclude<ActionType, News["type"]>> & {
  "List the type of this record as news in SUBJECTS of late_answers.ts": never;
};

export type Step = News | UnlistedRecord | Operation<unknown>;

/** What follows from an event, step by step, given the state in which it arrives. */
export type EventHandler = (event: WebSocketMessage, state: StoreState) => Step[];

/** By the field that holds them. All but the user travel as JSON texts. */
interface SentRecords {
  user: UserRecord;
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

/** What makes each record one: whatever lacks any of these can't be filed. The system speaks in nobody's name. */
const ESSENTIALS: { readonly [Field in keyof SentRecords]: readonly string[] } = {
  user: ["id"],
  post: ["id", "channel_id"],
  channel: ["id"],
  channelMember: ["channel_id"],
  team: ["id"],
  role: ["name"],
  preference: ["category", "name"],
  preferences: ["category", "name"],
  reaction: ["post_id", "user_id", "emoji_name"],
  emoji: ["id", "name"],
  dialog: [],
};

/** Throws at what is no such record, which ends the handling of the event. */
export function read<Field extends keyof SentRecords>(
  { data }: WebSocketMessage,
  field: Field,
): SentRecords[Field] {
  const sent = data[field];
  const value = typeof sent === "string" ? readJson(sent) : sent;
  // What is set for all teams has an empty name.
  const mayBeEmpty = field === "preference" || field === "preferences";
  for (const record of field === "preferences" ? value : [value]) {
    const missing = ESSENTIALS[field].find(
      (name) => typeof record[name] !== "string" || !(record[name] || mayBeEmpty),
    );
    if (missing) {
      throw new Error(`A live event brought a record in "${field}" without "${missing}"`);
    }
  }
  return value;
}

export const emit =
  <Event extends keyof AppEvents>(event: Event, ...values: AppEvents[Event]): Operation =>
  () =>
    AppEventEmitter.emit(event, ...values);
