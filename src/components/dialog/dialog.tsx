/*
 * Shows a card over a veil in a layer above the app and moves both in and out. The caller's
 * `isOpen` decides: the dialog does not close itself after an answer, but calls back and waits for
 * the prop to change. Once it turns false, everything stays mounted until the veil has come to
 * rest, and answers given in that time are dropped.
 */
import { type ReactNode, useId } from "react";
import { Pressable, ScrollView, StyleSheet, Text, View } from "react-native";
import { LeastHeight } from "@/components/least_height";
import { changeOpacity, makeStyleSheetFromTheme } from "@/components/theme_helpers";
import { Touchable } from "@/components/touchable";
import { useLastDefined } from "@/components/use_last_defined";
import { useTheme } from "@/components/use_theme";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";
import { MotionView } from "@/platform/views/motion_view";
import { WindowLayer } from "@/platform/views/window_layer";

interface DialogAction {
  /**
   * Serves as the React key too, so the actions of one dialog need different texts.
   */
  text: string;
  isDestructive?: boolean;
  /**
   * Has to make the caller set `isOpen` to false if the press is to close the dialog.
   */
  onPress: () => void;
}

interface DialogProps {
  /**
   * While the card leaves, it still draws the current title and children, so clearing them
   * together with this would show.
   */
  isOpen: boolean;
  title: string;
  /** What a screen reader says of a dialog without a title. */
  label?: string;
  role?: "dialog" | "alertdialog";
  /** From left to right, at the lower right. */
  actions: readonly DialogAction[];
  /**
   * Without it the back key is still taken by the layer's handler, which then does nothing, and
   * the dialog stays open.
   */
  onBack?: () => void;
  onPressOutside?: () => void;
  children?: ReactNode;
}

/** For the title, a field and the buttons. */
const LEAST_HEIGHT = 260;

/**
 * Used both as the start and as the end, so the card rises 24 into place and sinks by the same 24
 * when it leaves.
 */
const hidden = { opacity: 0, translateY: 24 };

/** A card over the whole app, which waits for an answer. */
export function Dialog({
  isOpen,
  title,
  label = title,
  role,
  actions,
  onBack,
  onPressOutside,
  children,
}: DialogProps) {
  const styles = getStyles(useTheme());
  // Ties the body to the layer as its description, but just for an "alertdialog" that has a title.
  const bodyId = useId();
  // `false` has to become undefined here, or it would count as the last defined value and end the
  // dialog before it has faded. Opened, this is true; closed, it stays true until the veil calls
  // `forget`; then nothing is drawn.
  const [isShown, forget] = useLastDefined(isOpen || undefined);
  if (!isShown) {
    return null;
  }
  /** On its way out the dialog has its answer: the second tap of a double tap is none. */
  const whileOpen = (answer?: () => void) => () => {
    // Belongs to the render that made the handler: the first tap on a button gets through, the
    // caller closes the dialog, and a tap after the next render finds false.
    if (isOpen) {
      answer?.();
    }
  };
  // The order of the layers matters. The pressable fills the space behind the card, and the
  // centring view above it is "box-none", so a tap beside the card falls through to the pressable
  // while one on the card does not.
  return (
    <WindowLayer
      label={label}
      role={role}
      describedBy={role === "alertdialog" && title !== "" ? bodyId : undefined}
      onBack={whileOpen(onBack)}
    >
      <MotionView
        style={styles.veil}
        pose={isOpen ? {} : { opacity: 0 }}
        from={{ opacity: 0 }}
        onRest={forget}
      />
      <KeyboardSafeLayout>
        <LeastHeight height={LEAST_HEIGHT}>
          <Pressable
            style={StyleSheet.absoluteFill}
            onPress={whileOpen(onPressOutside)}
            tabIndex={-1}
            aria-hidden
          />
          <View style={styles.center} pointerEvents="box-none">
            <MotionView style={styles.card} pose={isOpen ? {} : hidden} from={hidden}>
              {title !== "" && (
                <Text accessibilityRole="header" style={styles.title}>
                  {title}
                </Text>
              )}
              <ScrollView
                id={bodyId}
                style={styles.body}
                nestedScrollEnabled
                keyboardShouldPersistTaps="handled"
              >
                {children}
              </ScrollView>
              <View style={styles.actions}>
                {actions.map(({ text, isDestructive, onPress }) => (
                  <Touchable
                    key={text}
                    onPress={whileOpen(onPress)}
                    style={styles.action}
                    pressedStyle={styles.pressed}
                  >
                    <Text style={[styles.actionText, isDestructive && styles.destructive]}>{text}</Text>
                  </Touchable>
                ))}
              </View>
            </MotionView>
          </View>
        </LeastHeight>
      </KeyboardSafeLayout>
    </WindowLayer>
  );
}

/**
 * The card is at most as high as its space and only the body shrinks, so long content scrolls
 * while title and buttons stay in sight. Without `flexGrow: 0` a short body would stretch the
 * card.
 */
const getStyles = makeStyleSheetFromTheme((theme) => ({
  veil: { position: "absolute", inset: 0, backgroundColor: "rgba(0, 0, 0, 0.6)" },
  center: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  card: {
    width: "100%",
    maxWidth: 440,
    maxHeight: "100%",
    borderRadius: 12,
    paddingTop: 20,
    backgroundColor: theme.centerChannelBg,
    boxShadow: "0 12px 32px rgba(0, 0, 0, 0.3)",
  },
  title: {
    marginHorizontal: 24,
    marginBottom: 12,
    fontSize: 19,
    lineHeight: 25,
    fontWeight: "600",
    color: theme.centerChannelColor,
  },
  body: { flexGrow: 0, flexShrink: 1, paddingHorizontal: 24 },
  actions: { flexDirection: "row", flexWrap: "wrap", justifyContent: "flex-end", padding: 12 },
  action: { minWidth: 64, minHeight: 44, paddingHorizontal: 12, borderRadius: 8, justifyContent: "center" },
  pressed: { backgroundColor: changeOpacity(theme.linkColor, 0.12) },
  actionText: { fontSize: 15, fontWeight: "600", textAlign: "center", color: theme.linkColor },
  destructive: { color: theme.errorTextColor },
}));
