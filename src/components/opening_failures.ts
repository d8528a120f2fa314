/** What to say of a channel or a conversation that can't be opened, when the server doesn't. */
export const NO_CHANNEL = {
  id: "mobile.join_channel.error",
  defaultMessage: "We couldn't join the channel {displayName}. Please check your connection and try again.",
};

export const NO_DIRECT_CHANNEL = {
  id: "mobile.open_dm.error",
  defaultMessage:
    "We couldn't open a direct message with {displayName}. Please check your connection and try again.",
};

export const NO_OUTSIDE_CHANNEL = {
  id: "mobile.open_om.error",
  defaultMessage:
    "We couldn't open a outside message with {displayName}. Please check your connection and try again.",
};
