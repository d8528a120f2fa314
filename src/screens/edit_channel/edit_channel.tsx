/*
 * Edits the display name, purpose and header of one channel. The outer component fixes which
 * channel that is, and the inner one holds the texts, compares them with the channel it was given
 * and sends them as a patch. Direct and group conversations take the same path, but their display
 * name is neither checked nor sent.
 */
import { useState } from "react";
import { patchChannel } from "@/actions/channels/channel_changes";
import { getChannel } from "@/actions/channels/channels";
import { type ChannelTexts, EditChannelInfo } from "@/components/channel_form/edit_channel_info";
import { useScreen } from "@/components/navigator/use_screen";
import { useDispatch, useSelector } from "@/components/store_hooks";
import { useSaveButton } from "@/components/use_save_button";
import { checkDisplayName } from "@/model/channels/channel_name";
import { isDirectChannel, isGroupChannel } from "@/model/channels/channel_utils";
import type { ChannelRecord } from "@/model/types/channels";
import { getCurrentChannel } from "@/selectors/channels";

/**
 * The server's id for the error that the channel has been archived.
 */
const ARCHIVED = "store.sql_channel.update.archived_channel.app_error";

/** Changes the texts of the channel that is the current one when the screen opens. */
export function EditChannel() {
  // The state keeps only its first value. If the current channel changes while the screen is open,
  // the texts still belong to, and are saved to, the channel they were taken from.
  const [channel] = useState(useSelector(getCurrentChannel));
  return channel && <ChannelEditor channel={channel} />;
}

/**
 * Separate from the screen so that its hooks can count on a channel being there.
 */
function ChannelEditor({ channel }: { channel: ChannelRecord }) {
  const dispatch = useDispatch();
  const { pop } = useScreen();
  const { id, name, type, display_name, purpose, header } = channel;
  const [texts, setTexts] = useState<ChannelTexts>({ display_name, purpose, header });
  const isConversation = isDirectChannel(channel) || isGroupChannel(channel);
  const isChanged =
    texts.display_name !== display_name || texts.purpose !== purpose || texts.header !== header;
  const saving = useSaveButton({
    id: "edit-channel",
    title: { id: "mobile.edit_channel", defaultMessage: "Save" },
    isEnabled: isChanged,
    check: () => (isConversation ? undefined : checkDisplayName(texts.display_name)),
    save: async () => {
      // The name goes along unchanged. For a conversation the display name is sent empty, whatever
      // the texts hold.
      const patch = { ...texts, name, display_name: isConversation ? "" : texts.display_name };
      const { error } = await dispatch(patchChannel(id, patch));
      // The channel on this device is out of date then, so it is fetched again. Nothing waits for
      // that, and the error is still returned to be shown.
      if (error?.server_error_id === ARCHIVED) {
        void dispatch(getChannel(id));
      }
      return error;
    },
    close: () => void pop(),
    isChanged: () => isChanged,
    getWritten: () => Object.values(texts),
  });
  return <EditChannelInfo channelType={type} texts={texts} onChange={setTexts} {...saving} />;
}
