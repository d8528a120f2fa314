/*
 * Asks the server for channels that fit a term, through one of two actions chosen by the server's
 * version. The answers go into the state; callers get back only whether a request is running.
 */
import { autocompleteChannelsForSearch, searchChannels } from "@/actions/channels/channels";
import { useServerAnswers } from "@/components/autocomplete/use_server_answers";
import { useSelector } from "@/components/store_hooks";
import { RequestStatus } from "@/model/constants/request_status";
import { isMinimumServerVersion } from "@/model/server_version";
import { getCurrentTeamId } from "@/selectors/common";
import { getServerVersion } from "@/selectors/general";
import type { StoreState } from "@/state/types/store";

/**
 * Typing three letters 100 ms apart sends one request, for the last term, as each new term clears
 * the timer before it.
 */
const DELAY_MS = 200;

/**
 * True from server version 5.4 on.
 */
export const canFindConversations = (state: StoreState): boolean =>
  isMinimumServerVersion(getServerVersion(state), 5, 4);

/** Asks the server for more channels once the user pauses. Tells whether it is being asked. */
export function useChannelAnswers(term: string | undefined): boolean {
  const teamId = useSelector(getCurrentTeamId);
  const search = useSelector(canFindConversations) ? autocompleteChannelsForSearch : searchChannels;
  useServerAnswers(term, (name) => search(teamId, name), DELAY_MS);
  // The status is shared by all requests of this kind, so without a term it is ignored.
  return useSelector(
    ({ requests }) => term !== undefined && requests.channels.getChannels.status === RequestStatus.STARTED,
  );
}
