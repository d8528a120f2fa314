/*
 * Decides whether what was written in a place may go out, and sends it. The text comes from the
 * live text of the draft, the files from the state. After the check in send, a reaction goes to
 * react, files that failed need a confirmation first, and all else goes through sendMessage to a
 * command or a post. The field is emptied without waiting for the server, so a reaction or command
 * that fails has to be given back afterwards.
 */
import { executeCommand } from "@/actions/integrations/command_view";
import { setStatus } from "@/actions/people/users";
import { handleClearFailedFiles, handleClearFiles } from "@/actions/posts/draft_files";
import { giveBackText } from "@/actions/posts/drafts";
import { createPost } from "@/actions/posts/posts";
import { addReactionToLatestPost } from "@/actions/posts/reactions";
import { offerNotifications } from "@/actions/session/notification_permission";
import { Alert } from "@/components/alert_host/alert";
import { alertError, getErrorText } from "@/components/alert_host/error_alerts";
import { confirmOutOfOfficeDisabled } from "@/components/confirm_out_of_office_disabled";
import { alertAboutEmptyMessage, confirmFailedFiles } from "@/components/post_text_box/sending_alerts";
import type { DraftText } from "@/components/post_text_box/use_draft_text";
import { useDispatch, useSelector, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { AppEventEmitter } from "@/model/app_event_emitter";
import { IS_REACTION_REGEX } from "@/model/constants/composer";
import type { FileInfoRecord } from "@/model/types/files";
import type { UserStatus } from "@/model/types/users";
import type { WrittenText } from "@/platform/views/types/live_text_input";
import { isChannelReadOnlyById } from "@/selectors/channels";
import { getCurrentUserId } from "@/selectors/common";
import { getDraft } from "@/selectors/drafts";
import { getMaxMessageLength } from "@/selectors/general";
import { getStatusForUserId } from "@/selectors/users";
import type { DraftFile, DraftPlace } from "@/state/types/views";

import { takeStep } from "@/utils/steps";

const STATUS_COMMANDS = new Map<string, UserStatus>([
  ["/online", "online"],
  ["/away", "away"],
  ["/dnd", "dnd"],
  ["/offline", "offline"],
]);

/**
 * The id is what tells an uploaded file from one that is pending or failed. As a type guard it
 * lets sendPost hand the filtered list to createPost without a cast.
 */
const isUploaded = (file: DraftFile): file is DraftFile & FileInfoRecord => file.id !== undefined;

export interface Sending {
  /** Whether a text may go out as it stands. */
  isSendable: (written: WrittenText) => boolean;
  /** A file is still on its way to the server, and the message with it. */
  isWaiting: boolean;
  /** Sends what was written: a reaction, a command or a post. Nothing waits for the server. */
  send: () => void;
  /** Reacts to the latest post. */
  react: (emojiName: string) => Promise<void>;
}

/** What may be sent from a place, and how. */
export function useSending(place: DraftPlace, { text, save }: DraftText): Sending {
  const { channelId, rootId } = place;
  const dispatch = useDispatch();
  const { getState } = useStore();
  const formatter = useFormatter();
  const maxLength = useSelector(getMaxMessageLength);
  const isReadOnly = useSelector((state) => isChannelReadOnlyById(state, channelId));
  const files = useSelector((state) => getDraft(state, place).files);
  const isWaiting = files.some((file) => file.loading);
  // Files alone are enough, without a text. The length is counted without the spaces around it,
  // and a text of exactly maxLength still passes.
  const isSendable = ({ text: message }: WrittenText) => {
    const { length } = message.trim();
    const hasContent = length > 0 || files.length > 0;
    return hasContent && length <= maxLength && !isWaiting && !isReadOnly;
  };

  // Also called without any written text, so the text to give back is built from the name: "smile"
  // becomes "+:smile:". The alert comes only if it couldn't be given back.
  const react = async (emojiName: string) => {
    const { error } = await dispatch(addReactionToLatestPost(emojiName, place));
    const text = `+:${emojiName}:`;
    if (error && !dispatch(giveBackText(place, text))) {
      alertError(text, error);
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
    // After a change of user during the wait, the command must not turn up in the other user's
    // draft or alert.
    if (!error || getCurrentUserId(getState()) !== userId) {
      return;
    }
    const isBack = dispatch(giveBackText(place, text));
    const title = { id: "mobile.commands.error_title", defaultMessage: "Error Executing Command" };
    // Where something else has been written since, this is the only place left to read the command.
    Alert.alert(title, getErrorText(error), [], { written: isBack ? undefined : text });
  };

  // Reads the files from the state and not from the last render: after a confirmation the failed
  // ones have just been cleared, and the files of the render would still contain them.
  const sendPost = (message: string) => {
    const uploaded = getDraft(getState(), place).files.filter(isUploaded);
    void dispatch(
      createPost(
        {
          user_id: getCurrentUserId(getState()),
          channel_id: channelId,
          root_id: rootId,
          parent_id: rootId,
          message,
        },
        uploaded,
      ),
    );
    // Comes after createPost has been handed the list, since this empties the draft that it was
    // taken from.
    if (uploaded.length > 0) {
      dispatch(handleClearFiles(place));
    }
    dispatch(offerNotifications());
  };

  // Saving at once cancels the pending timer. Otherwise the sent text could stay in the state as a
  // draft for up to a second.
  const clearText = () => {
    text.set("");
    save();
  };

  // May run long after send, when the dialog is answered, so it reads the text and the files anew.
  const sendMessage = () => {
    const { text: message } = text.get();
    // Passing isSendable doesn't rule this out: with no text and a single failed file there is
    // content, but once the file is cleared nothing is left to send.
    if (!message.trim() && getDraft(getState(), place).files.length === 0) {
      alertAboutEmptyMessage();
      return;
    }
    if (message.startsWith("/")) {
      void sendCommand(message);
    } else {
      sendPost(message);
    }
    clearText();
    // In a thread the event carries the thread's root id, elsewhere the channel's, so that a
    // listener can tell which list is meant.
    AppEventEmitter.emit("scroll-to-bottom", rootId || channelId);
  };

  const send = () => {
    const written = text.get();
    if (!isSendable(written)) {
      return;
    }
    takeStep();
    // Reactions are picked out before the files are looked at: they take none along, so the draft
    // keeps its files and nobody is asked about failed ones.
    const [, , emojiName] = IS_REACTION_REGEX.exec(written.text) ?? [];
    if (emojiName !== undefined) {
      clearText();
      void react(emojiName);
    } else if (files.some((file) => file.failed)) {
      confirmFailedFiles(() => {
        dispatch(handleClearFailedFiles(place));
        sendMessage();
      });
    } else {
      sendMessage();
    }
  };

  return { isSendable, isWaiting, send, react };
}
