/*
 * Turns a status into translated text in an UnseenText. SpokenStatusOf finds the status of a user
 * in the state and passes it on to SpokenStatus, which does the wording.
 */
import type { StatusIconProps } from "@/components/profile_picture/status_icon";
import { getStatusText } from "@/components/profile_picture/status_texts";
import { useSelector } from "@/components/store_hooks";
import { UnseenText } from "@/components/unseen_text";
import { useFormatter } from "@/i18n/formatter_context";
import { General } from "@/model/constants/general";
import { getStatusForUserId, getUser } from "@/selectors/users";

/** Says what a status icon shows. */
export function SpokenStatus({ status = "offline" }: Pick<StatusIconProps, "status">) {
  const { formatMessage } = useFormatter();
  return status === General.BLOCKED ? null : <UnseenText text={formatMessage(getStatusText(status))} />;
}

/** Says the status that somebody's picture shows. */
export function SpokenStatusOf({ userId }: { userId: string }) {
  const isBot = useSelector((state) => getUser(state, userId)?.is_bot === true);
  const status = useSelector((state) => getStatusForUserId(state, userId));
  // A status that isn't known yet must be stopped here, or the default of SpokenStatus would
  // announce it as offline.
  return status && !isBot ? <SpokenStatus status={status} /> : null;
}
