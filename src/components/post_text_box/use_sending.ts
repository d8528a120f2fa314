import { useDispatch, useSelector, useStore } from "react-redux";
import { executeCommand } from "@/actions/integrations/command_view";
import { setStatus } from "@/actions/people/users";
import { giveBackText } from "@/actions/posts/drafts";
import { createPost } from "@/actions/posts/posts";
import { addReactionToLatestPost } from "@/actions/posts/reactions";
import { Alert } from "@/components/alert_host/alert";
import { confirmOutOfOfficeDisabled } from "@/components/confirm_out_of_office_disabled";
import type { DraftText } from "@/components/post_text_box/use_draft_text";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { IS_REACTION_REGEX } from "@/model/constants/composer";
import type { UserStatus } from "@/model/types/users";
import type { WrittenText } from "@/platform/views/types/live_text_input";
import { isChannelReadOnlyById } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import type { DraftPlace } from "@/selectors/drafts";
import { getMaxMessageLength } from "@/selectors/general";
import { getStatusForUserId } from "@/selectors/users";
import type { Dispatch } from "@/state/types/actions";
import type { StoreState } from "@/state/types/store";
import { useLivePart } from "@/utils/live_value";

const STATUS_COMMANDS = new Map<string, UserStatus>([
  ["/online", "online"],
  ["/away", "away"],
  ["/dnd", "dnd"],
  ["/offline", "offline"],
]);

interface Sending {
  canSend: boolean;
  /** Sends what was written: a reaction, a command or a post. Nothing waits for the server. */
  send: () => void;
}

/** What may be sent from a place, and how. */
export function useSending(place: DraftPlace, { text, save }: DraftText): Sending {
  const { channelId, rootId } = place;
  const dispatch = useDispatch<Dispatch>();
  const { getState } = useStore<StoreState>();
  const formatter = useFormatter();
  const maxLength = useSelector(getMaxMessageLength);
  const isReadOnly = useSelector((state: StoreState) => isChannelReadOnlyById(state, channelId));
  // What loads is the channel on screen, which a thread need not belong to.
  const isLoading = useSelector((state: StoreState) => !rootId && state.views.channel.loading);
  const isSendable = ({ text: message }: WrittenText) => {
    const { length } = message.trim();
    return length > 0 && length <= maxLength && !isReadOnly && !isLoading;
  };
  const canSend = useLivePart(text, isSendable);

  const sendReaction = async (text: string, emojiName: string) => {
    const { error } = await dispatch(addReactionToLatestPost(emojiName, rootId));
    if (error) {
      dispatch(giveBackText(place, text));
    }
  };

  const sendCommand = async (text: string) => {
    const userId = getCurrentUserId(getState());
    const status = STATUS_COMMANDS.get(text.split(" ", 1).join());
    if (status && getStatusForUserId(getState(), userId) === "ooo") {
      confirmOutOfOfficeDisabled(formatter, status, () => dispatch(setStatus({ user_id: userId, status })));
      return;
    }
    const { error } = await dispatch(executeCommand(text, channelId, rootId));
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

  const sendMessage = (message: string) => {
    const [, , emojiName] = IS_REACTION_REGEX.exec(message) ?? [];
    if (emojiName !== undefined) {
      void sendReaction(message, emojiName);
      return;
    }
    if (message.startsWith("/")) {
      void sendCommand(message);
    } else {
      void dispatch(
        createPost({
          user_id: getCurrentUserId(getState()),
          channel_id: channelId,
          root_id: rootId,
          parent_id: rootId,
          message,
        }),
      );
    }
    AppEventEmitter.emit("scroll-to-bottom");
  };

  return {
    canSend,
    send() {
      const written = text.get();
      if (isSendable(written)) {
        sendMessage(written.text);
        text.set("");
        save();
      }
    },
  };
}
