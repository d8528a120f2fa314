import type { MessageDescriptor } from "@/i18n/message";
import type { UserStatus } from "@/model/types/users";

export const statusTexts: Record<UserStatus, MessageDescriptor> = {
  online: { id: "status_dropdown.set_online", defaultMessage: "Online" },
  away: { id: "status_dropdown.set_away", defaultMessage: "Away" },
  dnd: { id: "status_dropdown.set_dnd", defaultMessage: "Do Not Disturb" },
  offline: { id: "status_dropdown.set_offline", defaultMessage: "Offline" },
  ooo: { id: "status_dropdown.set_ooo", defaultMessage: "Out of Office" },
};
