/*
 * Sorts a written text into a reaction to the latest post, a slash command or a post, and
 * dispatches the action for it. The caller gets control back at once. Reactions and commands wait
 * for their result in the background and hand the text to giveBackText on an error, while the
 * result of a post isn't looked at here.
 */
import { useDispatch, useStore } from "react-redux";
import { executeCommand } from "@/actions/integrations/command_view";
import { setStatus } from "@/actions/people/users";
import { giveBackText } from "@/actions/posts/drafts";
import { createPost } from "@/actions/posts/posts";
import { addReactionToLatestPost } from "@/actions/posts/reactions";
import { Alert } from "@/components/alert_host/alert";
import { confirmOutOfOfficeDisabled } from "@/components/confirm_out_of_office_disabled";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { IS_REACTION_REGEX } from "@/model/constants/composer";
import type { UserStatus } from "@/model/types/users";
import { getCurrentUserId } from "@/selectors/common";
import type { DraftPlace } from "@/selectors/drafts";
import { getStatusForUserId } from "@/selectors/users";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";

const STATUS_COMMANDS = new Map<string, UserStatus>([
  ["/online", "online"],
  ["/away", "away"],
  ["/dnd", "dnd"],
  ["/offline", "offline"],
]);

/** Sends what was written: a reaction, a command or a post. Nothing waits for the server. */
export function useSend(place: DraftPlace): (text: string) => void {
  const { channelId, rootId } = place;
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const formatter = useFormatter();

  const sendReaction = async (text: string, emojiName: string) => {
    const { error } = await dispatch(addReactionToLatestPost(emojiName, rootId));
    if (error) {
      dispatch(giveBackText(place, text));
    }
  };

  const sendCommand = async (text: string) => {
    const userId = getCurrentUserId(getState());
    // Looks up the first word alone: "/away for lunch" gives "/away". A command that isn't in the
    // map gives undefined and goes straight to executeCommand.
    const status = STATUS_COMMANDS.get(text.split(" ", 1).join());
    if (status && getStatusForUserId(getState(), userId) === "ooo") {
      confirmOutOfOfficeDisabled(formatter, status, () => dispatch(setStatus({ user_id: userId, status })));
      return;
    }
    const { error } = await dispatch(executeCommand(text, channelId, rootId));
    // The user may have changed while the server was answering. The text belongs to the one who
    // wrote it, so it is neither given back nor shown to another.
    if (!error || getCurrentUserId(getState()) !== userId) {
      return;
    }
    const isBack = dispatch(giveBackText(place, text));
    Alert.alert(
      formatter.formatMessage({
        id: "mobile.commands.error_title",
        defaultMessage: "Error Executing Command",
      }),
      // Where something else has been written since, this is the only place left to read the command.
      isBack ? error.message : `${error.message}\n\n${text}`,
    );
  };

  return (text) => {
    // The second group of the pattern holds the emoji's name. Without a match the empty array
    // leaves it undefined, and the text goes on as a command or a post.
    const [, , emojiName] = IS_REACTION_REGEX.exec(text) ?? [];
    if (emojiName !== undefined) {
      void sendReaction(text, emojiName);
      return;
    }
    if (text.startsWith("/")) {
      void sendCommand(text);
    } else {
      void dispatch(
        createPost({
          user_id: getCurrentUserId(getState()),
          channel_id: channelId,
          root_id: rootId,
          parent_id: rootId,
          message: text,
        }),
      );
    }
    // A reaction has returned before this, so the list stays where it is. A command scrolls
    // without waiting for its result.
    AppEventEmitter.emit("scroll-to-bottom");
  };
}
