/*
 * Shows a dialog's elements as fields, keeps what is entered and sends it back to the integration.
 * Submitting first checks the values here; if they pass, the answer decides between leaving the
 * screen, marking fields and raising an alert. The defaults of the first render are both the
 * starting values and the measure of unsaved work, which the close button asks about. Since the
 * user can leave while a request runs, its outcome is matched against the open screens before it
 * is shown.
 */
import { useEffect, useRef, useState } from "react";
import { ScrollView, View } from "react-native";
import { submitInteractiveDialog } from "@/actions/integrations/integrations";
import { alertError } from "@/components/alert_host/error_alerts";
import { openScreens } from "@/components/navigator/navigator";
import type { ScreenProps } from "@/components/navigator/screen_props";
import { useScreen, useScreenEvents } from "@/components/navigator/use_screen";
import { useUnsavedWork } from "@/components/navigator/use_unsaved_work";
import { useDispatch } from "@/components/store_hooks";
import { makeStyleSheetFromTheme, tintGround } from "@/components/theme_helpers";
import { useTheme } from "@/components/use_theme";
import { useFormatter } from "@/i18n/formatter_context";
import { checkDialogElementForError, type DialogValue } from "@/model/integrations/dialog_elements";
import { readErrors } from "@/model/integrations/sent_dialog";
import { dismissKeyboard } from "@/platform/views/keyboard";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { DialogElementField } from "@/screens/interactive_dialog/dialog_element_field";
import { toName } from "@/utils/visible_text";

const SUBMIT = { id: "interactive_dialog.submit", defaultMessage: "Submit" };

type Texts = ReadonlyMap<string, string | undefined>;

/** A form that an integration has sent, and to which the answer goes. */
export function InteractiveDialog({ record, place }: ScreenProps["InteractiveDialog"]) {
  const { url, dialog } = record;
  const { callback_id, state, elements } = dialog;
  // Shared by the submission and the cancellation, which add `submission` or `cancelled` to it.
  const answer = { ...place, url, callback_id, state };
  const { componentId, pop, setButtons } = useScreen();
  const dispatch = useDispatch();
  const { formatMessage } = useFormatter();
  const styles = getStyles(useTheme());
  const scroll = useRef<ScrollView>(null);
  // Where each field starts, by element name, filled in by onLayout. A ref will do, as a position
  // is read when scrolling and need not draw the screen again.
  const places = useRef(new Map<string, number>());
  // Held without a setter, so later values can be compared with those of the first render. A falsy
  // default becomes null.
  const [defaults] = useState<ReadonlyMap<string, DialogValue>>(
    () => new Map(elements.map((element) => [element.name, element.default || null])),
  );
  const [values, setValues] = useState(defaults);
  const [errors, setErrors] = useState<Texts>(new Map());
  const [isSending, setIsSending] = useState(false);
  const [isSubmitted, setIsSubmitted] = useState(false);

  const submitLabel = toName(dialog.submit_label ?? "");
  // Runs again when sending starts or ends, which keeps submit disabled while a request is under
  // way. A label from the dialog replaces both the general text and the check icon.
  useEffect(() => {
    setButtons({
      left: { id: "close-dialog", icon: { type: "material", name: "close" } },
      right: {
        id: "submit-dialog",
        title: submitLabel || SUBMIT,
        icon: submitLabel ? undefined : { type: "material", name: "check" },
        disabled: isSending,
      },
    });
  }, [setButtons, submitLabel, isSending]);

  const showErrors = (found: Texts) => {
    setErrors(found);
    // Looked for in the order of the dialog: with errors in the fourth and second fields, the page
    // goes to the second.
    const first = elements.find(({ name }) => found.has(name));
    scroll.current?.scrollTo({ y: places.current.get(first?.name ?? "") });
  };
  const submit = async () => {
    dismissKeyboard();
    const found = new Map(
      elements.flatMap((element) => {
        const error = checkDialogElementForError(element, values.get(element.name) ?? null);
        return error ? [[element.name, formatMessage(error)]] : [];
      }),
    );
    if (found.size > 0) {
      showErrors(found);
      return;
    }
    // The map is empty here, so this clears the marks of an earlier try.
    setErrors(found);
    setIsSending(true);
    const submission = Object.fromEntries(values);
    const { data, error } = await dispatch(submitInteractiveDialog({ ...answer, submission }));
    setIsSending(false);
    // Read after the wait, because the screen may have been left meanwhile. If so, the typed text
    // goes into the alert, as the fields that held it are gone.
    const isOpen = openScreens.get().some(({ id }) => id === componentId);
    const lost = isOpen ? undefined : getWritten().join("\n").trim();
    if (error) {
      alertError(dialog.title, error, lost);
      return;
    }
    // Set even if fields are refused below: the integration has had an answer, so closing
    // afterwards sends no cancellation.
    setIsSubmitted(true);
    const refused = readErrors(data.errors, elements);
    if (refused.size === 0) {
      void pop();
    } else if (isOpen) {
      showErrors(refused);
    } else {
      alertError(dialog.title, { message: [...refused.values()].join("\n") }, lost);
    }
  };
  // Null, false and a missing value give the same empty text, so a switch turned on and off again
  // does not count as a change from null.
  const textOf = (held: typeof values, name: string) => String(held.get(name) || "");
  const changed = elements.filter(({ name }) => textOf(values, name) !== textOf(defaults, name));
  // What was chosen from a list is held by an id, which would tell nobody anything.
  const getWritten = () =>
    changed.filter(({ type }) => type !== "select").map(({ name }) => textOf(values, name));
  const leave = useUnsavedWork({
    hasUnsavedWork: () => changed.length > 0,
    getWritten,
    isSaving: isSending,
    close() {
      if (dialog.notify_on_cancel && !isSubmitted && !isSending) {
        void dispatch(submitInteractiveDialog({ ...answer, cancelled: true }));
      }
      void pop();
    },
    save: { text: submitLabel || SUBMIT, onPress: () => void submit() },
  });
  useScreenEvents({
    barButtons: { "close-dialog": leave, "submit-dialog": () => void submit() },
  });

  return (
    <KeyboardSafeLayout>
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        style={styles.page}
        contentContainerStyle={styles.content}
      >
        {elements.map((element) => (
          <View
            key={element.name}
            onLayout={({ nativeEvent }) => places.current.set(element.name, nativeEvent.layout.y)}
          >
            <DialogElementField
              element={element}
              value={values.get(element.name) ?? null}
              errorText={errors.get(element.name)}
              onChange={(name, value) => setValues((held) => new Map(held).set(name, value))}
            />
          </View>
        ))}
      </ScrollView>
    </KeyboardSafeLayout>
  );
}

const getStyles = makeStyleSheetFromTheme(({ centerChannelColor }) => ({
  page: { flex: 1, backgroundColor: tintGround(centerChannelColor) },
  content: { paddingBottom: 30 },
}));
