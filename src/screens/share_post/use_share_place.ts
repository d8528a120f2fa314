import { useEffect, useEffectEvent, useState } from "react";
import { loadMe } from "@/actions/session/session";
import { extensionSelectTeamId, getTeamChannels } from "@/actions/teams/shared_team";
import { useDispatch, useStore } from "@/components/store_hooks";
import { getCurrentChannel, getDefaultChannel } from "@/selectors/channels";
import { getCurrentTeamId } from "@/selectors/common";
import { getMySortedTeamIds } from "@/selectors/teams";
import type { StoreState } from "@/state/types/store";

/** The current channel, unless it is archived. */
function getFirstChannelId(state: StoreState): string | undefined {
  const current = getCurrentChannel(state);
  return current?.delete_at ? getDefaultChannel(state)?.id : current?.id;
}

/** The team and the channel that a share goes to: those that are open in the app, until others are chosen. */
export function useSharePlace(isSignedIn: boolean) {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const [teamId, setTeamId] = useState(() => getCurrentTeamId(getState()));
  const [channelId, setChannelId] = useState(() => getFirstChannelId(getState()));
  /** From the team that the user may have chosen by now. */
  const begin = useEffectEvent(async () => {
    const first = teamId || (getMySortedTeamIds(getState())[0] ?? "");
    setTeamId(first);
    dispatch(extensionSelectTeamId(first));
    if (isSignedIn && first !== "") {
      const landingId = await dispatch(getTeamChannels(first));
      setChannelId((chosen) => chosen ?? landingId);
    }
  });
  const load = useEffectEvent(async () => {
    if (isSignedIn && teamId === "") {
      // Nothing of the last session was saved.
      await dispatch(loadMe());
    }
    await begin();
  });
  useEffect(() => void load(), []);
  return { teamId, channelId, setTeamId, setChannelId };
}
