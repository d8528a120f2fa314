/*
 * Holds the fixed colours and sizes that the sign-in screens share, created once when the module
 * loads. Headings come in two sets, dark for a white page and light for one in the brand's colour,
 * so a page has to pick the set that fits its ground. Buttons come as an outlined and a filled
 * kind, each with a text style of its own, because a Text doesn't inherit colour or font from the
 * View around it. The container is at most 400 wide with 20 of padding on each side, which leaves
 * up to 360 for fields and buttons.
 */
import { StyleSheet } from "react-native";

/**
 * SignInPage uses it as well, for the bar, the screen behind the page and the patch under the
 * logo, so a change here reaches all of them together.
 */
export const BRAND_COLOR = "#1d4f91";
/** In an empty field, to be told apart from what somebody has typed. */
export const PLACEHOLDER_COLOR = "#6c7787";

/** The look of the screens before the sign-in, where no theme of the user's is known yet. */
export const GlobalStyles = StyleSheet.create({
  velmoraBackground: { flex: 1, backgroundColor: BRAND_COLOR },
  signupContainer: { width: "100%", maxWidth: 400, alignItems: "center", paddingHorizontal: 20 },
  header: {
    marginTop: 16,
    marginBottom: 12,
    color: "#2b3442",
    fontSize: 28,
    fontWeight: "600",
    textAlign: "center",
  },
  subheader: { marginBottom: 16, color: "#5c6675", fontSize: 16, lineHeight: 23, textAlign: "center" },
  headerWhite: {
    marginTop: 16,
    marginBottom: 8,
    color: "#ffffff",
    fontSize: 30,
    fontWeight: "600",
    textAlign: "center",
  },
  subheaderWhite: {
    marginBottom: 24,
    color: "#dbe7f5",
    fontSize: 16,
    lineHeight: 23,
    textAlign: "center",
  },
  label: { fontSize: 17, fontWeight: "400", lineHeight: 25 },
  errorLabel: { marginBottom: 10, color: "#c62828", fontSize: 14, lineHeight: 20, textAlign: "left" },
  /** The red of a theme can be too pale here. */
  errorOnWhite: { color: "#c62828" },
  inputBox: {
    alignSelf: "stretch",
    height: 46,
    marginBottom: 12,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderColor: "#b9c4d2",
    color: "#2b3442",
    fontSize: 16,
    outlineColor: "#2b76bd",
  },
  inputBoxRounded: {
    alignSelf: "stretch",
    height: 48,
    marginBottom: 12,
    paddingHorizontal: 18,
    borderRadius: 24,
    backgroundColor: "#ffffff",
    color: "#2b3442",
    fontSize: 16,
    outlineColor: "#2b76bd",
  },
  signupButton: {
    alignSelf: "stretch",
    alignItems: "center",
    justifyContent: "center",
    flexDirection: "row",
    minHeight: 46,
    marginTop: 10,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: "#2b76bd",
    borderRadius: 4,
  },
  signupButtonText: { color: "#2b76bd", fontSize: 16, fontWeight: "600", textAlign: "center" },
  roundedButton: {
    alignSelf: "stretch",
    alignItems: "center",
    justifyContent: "center",
    minHeight: 48,
    paddingHorizontal: 16,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: "#2b76bd",
    backgroundColor: "#2b76bd",
  },
  roundedButtonText: { color: "#ffffff", fontSize: 17, fontWeight: "600", textAlign: "center" },
});
