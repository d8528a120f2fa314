import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from "react";
import {
  Pressable,
  type StyleProp,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from "react-native";
import { useTheme } from "@/components/use_theme";
import { VectorIcon } from "@/components/vector_icon/vector_icon";
import { useFormatter } from "@/i18n/formatter_context";
import { changeOpacity, makeStyleSheetFromTheme } from "@/utils/theme_helpers";

export interface SearchBarRef {
  focus(): void;
  blur(): void;
  /** What the cancel button does. */
  cancel(): void;
}

interface SearchBarProps extends Pick<TextInputProps, "autoCapitalize" | "onFocus" | "onSelectionChange"> {
  ref?: Ref<SearchBarRef>;
  value: string;
  onChangeText: (text: string) => void;
  /** The search key of the keyboard. */
  onSearchButtonPress?: (text: string) => void;
  onCancelButtonPress?: () => void;
  /** "Search" unless told otherwise. */
  placeholder?: string;
  cancelTitle?: string;
  inputHeight?: number;
  /** Stands before the field and makes way for it during a search. */
  leftComponent?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
}

/** A search field on a navigation bar. Whoever owns the text does the searching. */
export function SearchBar({
  ref,
  value,
  onChangeText,
  onSearchButtonPress,
  onCancelButtonPress,
  placeholder,
  cancelTitle,
  inputHeight = 33,
  leftComponent,
  containerStyle,
  autoCapitalize = "none",
  onFocus,
  onSelectionChange,
}: SearchBarProps) {
  const theme = useTheme();
  const styles = getStyles(theme);
  const { formatMessage } = useFormatter();
  const [isActive, setIsActive] = useState(false);
  const input = useRef<TextInput>(null);
  const label = placeholder ?? formatMessage({ id: "search_bar.search", defaultMessage: "Search" });

  const cancel = () => {
    input.current?.blur();
    setIsActive(false);
    onCancelButtonPress?.();
  };
  useImperativeHandle(ref, () => ({
    focus: () => input.current?.focus(),
    blur: () => input.current?.blur(),
    cancel,
  }));

  return (
    <View style={[styles.bar, containerStyle]} accessibilityRole="search">
      {!isActive && leftComponent}
      <View style={[styles.field, { height: inputHeight }, isActive && styles.activeField]}>
        <VectorIcon type="ion" name="md-search" size={18} style={styles.glyph} />
        <TextInput
          ref={input}
          accessibilityLabel={label}
          value={value}
          onChangeText={onChangeText}
          onFocus={(event) => {
            setIsActive(true);
            onFocus?.(event);
          }}
          onSelectionChange={onSelectionChange}
          onSubmitEditing={() => onSearchButtonPress?.(value)}
          onKeyPress={(event) => {
            if (event.nativeEvent.key === "Escape") {
              event.preventDefault();
              cancel();
            }
          }}
          placeholder={label}
          placeholderTextColor={changeOpacity(theme.sidebarHeaderTextColor, 0.5)}
          selectionColor={changeOpacity(theme.sidebarHeaderTextColor, 0.5)}
          autoCapitalize={autoCapitalize}
          autoCorrect={false}
          returnKeyType="search"
          underlineColorAndroid="transparent"
          disableFullscreenUI
          style={styles.input}
        />
        {value !== "" && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel="Clear"
            onPress={() => {
              onChangeText("");
              input.current?.focus();
            }}
            hitSlop={8}
            style={({ pressed }) => [styles.clear, pressed && styles.pressed]}
          >
            <VectorIcon type="ion" name="md-close-circle" size={18} style={styles.glyph} />
          </Pressable>
        )}
      </View>
      {isActive && (
        <Pressable
          accessibilityRole="button"
          onPress={cancel}
          style={({ pressed }) => [styles.cancel, pressed && styles.pressed]}
        >
          <Text style={styles.cancelTitle}>
            {cancelTitle ?? formatMessage({ id: "mobile.post.cancel", defaultMessage: "Cancel" })}
          </Text>
        </Pressable>
      )}
    </View>
  );
}

const getStyles = makeStyleSheetFromTheme(({ sidebarHeaderTextColor }) => ({
  bar: { flex: 1, flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 10 },
  field: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: 10,
    borderRadius: 6,
    backgroundColor: changeOpacity(sidebarHeaderTextColor, 0.2),
  },
  activeField: { backgroundColor: changeOpacity(sidebarHeaderTextColor, 0.26) },
  glyph: { color: changeOpacity(sidebarHeaderTextColor, 0.5) },
  input: {
    flex: 1,
    alignSelf: "stretch",
    minWidth: 0,
    paddingVertical: 0,
    paddingHorizontal: 8,
    fontSize: 15,
    color: sidebarHeaderTextColor,
    // The whole field shows that it has the focus.
    outlineStyle: "solid",
    outlineWidth: 0,
  },
  clear: { alignSelf: "stretch", justifyContent: "center", paddingHorizontal: 10 },
  cancel: { minHeight: 44, justifyContent: "center", paddingHorizontal: 4 },
  cancelTitle: { fontSize: 15, color: sidebarHeaderTextColor },
  pressed: { opacity: 0.6 },
}));
