import { savePreferences } from "@/actions/session/preferences";
import { alertErrorWithFallback } from "@/components/alert_host/error_alerts";
import { useDispatch, useStore } from "@/components/store_hooks";
import { useFormatter } from "@/i18n/formatter_context";
import { getCurrentUserId } from "@/selectors/common";

export const NOT_SAVED = {
  id: "mobile.settings.not_saved",
  defaultMessage: "This setting could not be saved. Please try again.",
};

/** Saves a setting of the user's. It holds at once; a server that refuses it has the last word, and says why. */
export function useSavePreference(category: string): (name: string, value: string) => void {
  const dispatch = useDispatch();
  const { getState } = useStore();
  const formatter = useFormatter();
  return (name, value) => {
    const userId = getCurrentUserId(getState());
    void dispatch(
      savePreferences(userId, [{ user_id: userId, category, name, value }], (error) =>
        alertErrorWithFallback(formatter, error, NOT_SAVED),
      ),
    );
  };
}
