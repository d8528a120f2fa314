import { createReducer } from "@/state/reducers/create_reducer";
import type { ChannelsState } from "@/state/types/channels";

const initialState: ChannelsState = {
  currentChannelId: "",
  channels: {},
  channelsInTeam: {},
  myMembers: {},
  membersInChannel: {},
  stats: {},
  groupsAssociatedToChannel: {},
  totalCount: 0,
};

export const channelsReducer = createReducer(initialState, {});
