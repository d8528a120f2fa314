import type { MessageDescriptor } from "@/i18n/message";
import type { UserStatus } from "@/model/types/users";

const texts: Record<UserStatus, MessageDescriptor> = {
  online: { id: "status_dropdown.set_online", defaultMessage: "Online" },
  away: { id: "status_dropdown.set_away", defaultMessage: "Away" },
  dnd: { id: "status_dropdown.set_dnd", defaultMessage: "Do Not Disturb" },
  offline: { id: "status_dropdown.set_offline", defaultMessage: "Offline" },
  ooo: { id: "status_dropdown.set_ooo", defaultMessage: "Out of Office" },
};

/** Whoever has a status that the app doesn't know counts as offline, as their icon shows. */
export const getStatusText = (status: UserStatus): MessageDescriptor => texts[status] ?? texts.offline;
