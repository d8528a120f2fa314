/*
 * Lets the user choose between a 12-hour and a 24-hour clock. The dialog reads the current choice
 * from the preferences in the store and saves a new one under the same category and name, so both
 * sides must keep using the same pair. Whoever renders the dialog decides when it is open; the
 * second component keeps it open for as long as its screen exists, and closing it there pops that
 * screen.
 */
import { useScreen } from "@/components/navigator/use_screen";
import { ChoiceDialog } from "@/components/settings/choice_dialog";
import { useSavePreference } from "@/components/settings/use_save_preference";
import { useSelector } from "@/components/store_hooks";
import { Preferences } from "@/model/constants/preferences";
import { get } from "@/selectors/preferences";

const { CATEGORY_DISPLAY_SETTINGS, USE_MILITARY_TIME } = Preferences;

/**
 * Preferences hold text, not booleans, so the values are the strings "true" and "false" and must
 * stay equal to what is read and saved below.
 */
const CLOCKS = [
  {
    value: "false",
    label: { id: "user.settings.display.normalClock", defaultMessage: "12-hour clock (example: 4:00 PM)" },
  },
  {
    value: "true",
    label: { id: "user.settings.display.militaryClock", defaultMessage: "24-hour clock (example: 16:00)" },
  },
];

interface ClockDisplayDialogProps {
  isOpen: boolean;
  onClose: () => void;
}

export function ClockDisplayDialog({ isOpen, onClose }: ClockDisplayDialogProps) {
  // Where no choice is stored, "false" applies and the 12-hour entry is marked. The same fallback
  // at chosen does this for an empty value.
  const militaryTime = useSelector((state) =>
    get(state, CATEGORY_DISPLAY_SETTINGS, USE_MILITARY_TIME, "false"),
  );
  const save = useSavePreference(CATEGORY_DISPLAY_SETTINGS);
  return (
    <ChoiceDialog
      isOpen={isOpen}
      title={{ id: "mobile.advanced_settings.clockDisplay", defaultMessage: "Clock display" }}
      choices={CLOCKS}
      chosen={militaryTime || "false"}
      help={{
        id: "user.settings.display.preferTime",
        defaultMessage: "Select how you prefer time displayed.",
      }}
      onSave={(value) => save(USE_MILITARY_TIME, value)}
      onClose={onClose}
    />
  );
}

/** The dialog by itself, for whoever opens it as a screen. */
export function ClockDisplay() {
  const { pop } = useScreen();
  return <ClockDisplayDialog isOpen onClose={() => void pop()} />;
}
