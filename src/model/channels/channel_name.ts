import type { FilledMessage } from "@/i18n/message";
import { cleanUpUrlable } from "@/model/channels/channel_utils";
import { ViewTypes } from "@/model/constants/view";
import { generateId } from "@/utils/generate_id";

const { MIN_CHANNELNAME_LENGTH: minLength, MAX_CHANNELNAME_LENGTH: maxLength } = ViewTypes;

/** What is wrong with a name that somebody wants to give to a channel. */
export function checkDisplayName(displayName: string): { intl: FilledMessage } | undefined {
  const { length } = displayName.trim();
  if (length === 0) {
    const defaultMessage = "Channel name is required";
    return { intl: { id: "mobile.rename_channel.display_name_required", defaultMessage } };
  }
  if (length > maxLength) {
    const defaultMessage = "Channel name must be less than {maxLength, number} characters";
    const values = { maxLength };
    return { intl: { id: "mobile.rename_channel.display_name_maxLength", defaultMessage, values } };
  }
  if (length < minLength) {
    const defaultMessage = "Channel name must be {minLength, number} or more characters";
    const values = { minLength };
    return { intl: { id: "mobile.rename_channel.display_name_minLength", defaultMessage, values } };
  }
  return undefined;
}

/** Letters and digits that can't stand in a link, and so tell names apart that would be alike there. */
const LOST_LETTER = /(?![A-Za-z0-9])[\p{L}\p{N}]/u;

/** The name used in links. Where too little of the channel's name can stand there, it is made up. */
export function generateChannelNameFromDisplayName(displayName: string): string {
  const name = cleanUpUrlable(displayName);
  return name.length < minLength || LOST_LETTER.test(displayName) ? generateId() : name;
}
