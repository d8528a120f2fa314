import { useEffect } from "react";
import { findLeftForms, forgetLeftForm } from "@/actions/session/left_forms";
import { Alert } from "@/components/alert_host/alert";
import { useDispatch } from "@/components/store_hooks";

/** Gives people back what they had written in a form when somebody else signed in, or their session expired. */
export function useLeftForms(): void {
  const dispatch = useDispatch();
  useEffect(() => {
    void dispatch(findLeftForms()).then((forms) => {
      for (const [name, { title, written }] of forms) {
        const ok = { text: { id: "mobile.post_textbox.empty.ok" }, onPress: () => forgetLeftForm(name) };
        // Closed in another way, it comes again after the next start.
        Alert.alert(title, "", [ok], { written, cancelable: true });
      }
    });
  }, []);
}
