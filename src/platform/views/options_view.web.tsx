import { useId, useLayoutEffect } from "react";
import { View } from "react-native";
import type { OptionState, OptionsViewProps } from "./types/options_view";

/** The toolkit passes it on, though its types don't know it. */
const LIST_ROLE: object = { role: "listbox" };

/** Things to choose from for a text field, in which the focus stays: it tells screen readers what is selected. */
export function OptionsView({ field, selectedId, isMoved, ...props }: OptionsViewProps) {
  const id = useId();
  useLayoutEffect(() => {
    const element: unknown = field.current;
    if (!(element instanceof HTMLElement)) {
      return;
    }
    const attributes = Object.entries({
      "aria-autocomplete": "list",
      "aria-controls": id,
      ...(selectedId !== undefined && { "aria-activedescendant": selectedId }),
    });
    for (const [name, value] of attributes) {
      element.setAttribute(name, value);
    }
    return () => {
      for (const [name] of attributes) {
        element.removeAttribute(name);
      }
    };
  }, [field, id, selectedId]);
  useLayoutEffect(() => {
    if (isMoved && selectedId !== undefined) {
      document.getElementById(selectedId)?.scrollIntoView({ block: "nearest" });
    }
  }, [isMoved, selectedId]);
  return <View {...props} {...LIST_ROLE} id={id} />;
}

/** For the pressable view that stands for an option. */
export const getOptionProps = ({ id, isSelected, isReachable, place, count }: OptionState): object => ({
  role: "option",
  id,
  tabIndex: isReachable ? 0 : -1,
  "aria-selected": isSelected,
  "aria-posinset": place + 1,
  "aria-setsize": count,
});
