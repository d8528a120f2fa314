/*
 * Carries out leaving, archiving and closing of the current channel, and then dismisses the modal.
 * Leaving and archiving ask the user first, closing a conversation starts at once. Each way puts
 * the present details into left before it dispatches its action, since the store's current channel
 * can change during the exit, so the caller has to show the returned details and not its own. Only
 * a failed archiving clears left again and keeps the screen.
 */
import { useState } from "react";
import { deleteChannel } from "@/actions/channels/channel_changes";
import { putChannelLeave } from "@/actions/channels/channel_members";
import {
  closeDMChannel,
  closeGMChannel,
  closeOMChannel,
  handleSelectChannel,
  leaveChannel,
  selectPenultimateChannel,
} from "@/actions/channels/channel_view";
import { getChannel } from "@/actions/channels/channels";
import { Alert } from "@/components/alert_host/alert";
import { alertError, alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { toInnerText } from "@/i18n/inner_text";
import type { MessageDescriptor } from "@/i18n/message";
import { isGroupChannel, isOpenChannel, isOutsideChannel } from "@/model/channels/channel_utils";
import type { ChannelDetails } from "@/screens/channel_info/channel_details";
import { takeStep } from "@/utils/steps";

const PUBLIC = { id: "mobile.channel_info.publicChannel", defaultMessage: "Public Channel" };
const PRIVATE = { id: "mobile.channel_info.privateChannel", defaultMessage: "Private Channel" };

/** The ways out of a channel, each of which closes the screen. */
export function useChannelExits(current: ChannelDetails) {
  const dispatch = useDispatch();
  const formatter = useFormatter();
  const { dismissModal } = useScreen();
  const [left, setLeft] = useState<ChannelDetails>();
  const [isArchiving, setIsArchiving] = useState(false);
  const { channel, canViewArchived, userId } = current;
  const { id, team_id, display_name: displayName } = channel;

  // The word for the kind of channel fills {term}, so an open channel gets the English title
  // "Leave Public Channel". In the question it stands inside a sentence, hence toInnerText with
  // the locale. The No button has no handler, so nothing is dispatched then.
  const confirm = (title: MessageDescriptor, question: MessageDescriptor, onYes: () => void) => {
    const { formatMessage, locale } = formatter;
    const term = formatMessage(isOpenChannel(channel) ? PUBLIC : PRIVATE);
    Alert.alert(
      { ...title, values: { term } },
      { ...question, values: { term: toInnerText(locale, term), name: displayName } },
      [
        { text: { id: "mobile.channel_info.alertNo", defaultMessage: "No" } },
        { text: { id: "mobile.channel_info.alertYes", defaultMessage: "Yes" }, onPress: onYes },
      ],
    );
  };

  const archive = async () => {
    // Taken ahead of the awaits, because way.aborted is read after them to decide whether to still
    // select a channel and close the screen.
    const way = takeStep();
    setLeft(current);
    setIsArchiving(true);
    // An error alone doesn't settle it: the channel is asked for once more. If that brings a
    // delete_at of 5000, the archiving counts as done; if it brings 0 or no data, it counts as
    // failed.
    const { error } = await dispatch(deleteChannel(id));
    // The answer may have got lost, and somebody else may have been quicker.
    if (error && !(await dispatch(getChannel(id))).data?.delete_at) {
      // Both are taken back, so that the screen follows the store again and the rows return for
      // another try.
      setLeft(undefined);
      setIsArchiving(false);
      const fallback = {
        id: "mobile.channel_info.delete_failed",
        defaultMessage:
          "We couldn't archive the channel {displayName}. Please check your connection and try again.",
      };
      alertErrorWithFallback(formatter, error, fallback, { displayName });
      return;
    }
    if (!way.aborted) {
      // Whoever may view archived channels stays in this one; for others selectPenultimateChannel
      // picks a channel in the team.
      dispatch(canViewArchived ? handleSelectChannel(id) : selectPenultimateChannel(team_id));
      void dismissModal();
    }
  };

  return {
    /** What to show: on its way out the screen stays with the channel that the user has left. */
    details: left ?? current,
    isArchiving,
    leave: () =>
      confirm(
        { id: "mobile.channel_info.alertTitleLeaveChannel", defaultMessage: "Leave {term}" },
        {
          id: "mobile.channel_info.alertMessageLeaveChannel",
          defaultMessage: "Are you sure you want to leave the {term} {name}?",
        },
        async () => {
          setLeft(current);
          // The callback reports a failure under the channel's name. Such a report doesn't by
          // itself keep the screen open.
          await dispatch(leaveChannel(channel, true, (error) => alertError(displayName, error)));
          void dismissModal();
        },
      ),
    archive: () =>
      confirm(
        { id: "mobile.channel_info.alertTitleDeleteChannel", defaultMessage: "Archive {term}" },
        {
          id: "mobile.channel_info.alertMessageDeleteChannel",
          defaultMessage: "Are you sure you want to archive the {term} {name}?",
        },
        () => void archive(),
      ),
    closeConversation: () => {
      setLeft(current);
      if (isOutsideChannel(channel)) {
        dispatch(closeOMChannel(channel));
        // An outside conversation takes a second request, which leaves the channel for this user.
        // It is not awaited, so the screen goes without its answer.
        void dispatch(putChannelLeave(id, userId));
      } else {
        // Whatever is not a group is closed as a direct conversation here, so this is for
        // conversations only. ChannelInfo sees to that by showing the row just for the types in
        // CLOSE_BY_TYPE.
        dispatch(isGroupChannel(channel) ? closeGMChannel(channel) : closeDMChannel(channel));
      }
      void dismissModal();
    },
  };
}
