/*
 * Lays out a row as an optional check box followed by the caller's content. The presence of
 * `onPress` decides between a plain view and a touchable one, and `selectable` decides whether the
 * latter is announced as a check box or a button.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Touchable } from "@/components/touchable";
import { VectorIcon } from "@/components/vector_icon/vector_icon";

interface CustomListRowProps {
  /** Where rows can be selected, a disabled one keeps its check box. */
  enabled?: boolean;
  selectable?: boolean;
  /**
   * Has no effect without `selectable`, since the tick sits inside the box and the checked state
   * is then left undefined.
   */
  selected?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
  children: ReactNode;
}

/** The frame of a row in a list of things to choose from. */
export function CustomListRow({
  enabled = true,
  selectable = false,
  selected = false,
  onPress,
  accessibilityLabel,
  children,
}: CustomListRowProps) {
  const content = (
    <>
      {selectable && (
        <View style={[styles.box, selected && styles.selected, !enabled && styles.disabled]}>
          {selected && <VectorIcon type="fontawesome" name="check" size={16} style={styles.check} />}
        </View>
      )}
      <View style={styles.content}>{children}</View>
    </>
  );
  // Here `enabled` matters just for the colour of the box, as there is nothing to press.
  if (!onPress) {
    return <View style={styles.row}>{content}</View>;
  }
  return (
    <Touchable
      accessibilityRole={selectable ? "checkbox" : "button"}
      label={accessibilityLabel}
      aria-checked={selectable ? selected : undefined}
      disabled={!enabled}
      onPress={onPress}
      style={styles.row}
    >
      {content}
    </Touchable>
  );
}

/**
 * Later styles win in the box: one that is both selected and disabled has no border, a tick and
 * the grey background instead of the blue. The row's height equals the default `rowHeight` of
 * `CustomList`, which uses it as its estimate.
 */
const styles = StyleSheet.create({
  row: { height: 65, flexDirection: "row", alignItems: "center", paddingHorizontal: 15 },
  content: { flex: 1, flexDirection: "row", alignItems: "center" },
  box: {
    width: 28,
    height: 28,
    marginRight: 12,
    borderWidth: 1,
    borderRadius: 14,
    borderColor: "#888",
    alignItems: "center",
    justifyContent: "center",
  },
  selected: { borderWidth: 0, backgroundColor: "#378FD2" },
  disabled: { backgroundColor: "#888" },
  check: { color: "#fff" },
});
