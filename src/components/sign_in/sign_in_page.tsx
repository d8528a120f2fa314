import { type ReactNode, useEffect, useRef } from "react";
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import Svg, { Circle, Path } from "react-native-svg";
import { ThemedStatusBar } from "@/components/screen_container/themed_status_bar";
import { BRAND_COLOR, GlobalStyles } from "@/components/sign_in/global_styles";
import { dismissKeyboard } from "@/platform/keyboard";
import { KeyboardSafeLayout } from "@/platform/keyboard_safe_layout";

interface SignInPageProps {
  /** On the brand's color the logo stands by itself; on white it sits on a patch of that color. */
  isBranded?: boolean;
  children: ReactNode;
}

/** The logo and what belongs under it, centred, and never behind the keyboard. */
export function SignInPage({ isBranded = false, children }: SignInPageProps) {
  const scroll = useRef<ScrollView>(null);
  const { width, height } = useWindowDimensions();
  useEffect(() => {
    scroll.current?.scrollTo({ x: 0, y: 0, animated: true });
  }, [width, height]);
  return (
    <View style={isBranded ? GlobalStyles.velmoraBackground : styles.plain}>
      <ThemedStatusBar />
      <KeyboardSafeLayout>
        <ScrollView
          ref={scroll}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.content}
          style={styles.fill}
        >
          <Pressable style={styles.outside} onPress={dismissKeyboard} tabIndex={-1} accessible={false}>
            <View style={GlobalStyles.signupContainer}>
              <Logo isBranded={isBranded} />
              {children}
            </View>
          </Pressable>
        </ScrollView>
      </KeyboardSafeLayout>
    </View>
  );
}

/** Drawn rather than loaded: it takes the place of the same mark on the page in which the app starts. */
export function Logo({ isBranded }: { isBranded: boolean }) {
  const size = isBranded ? 112 : 72;
  return (
    <View style={!isBranded && styles.patch} accessibilityRole="image" accessibilityLabel="Velmora">
      <Svg width={size} height={size} viewBox="0 0 512 512">
        <Path
          fill="#ffffff"
          d="M256 92c-100 0-180 66-180 149 0 47 26 89 67 116-2 26-13 49-31 67 40-2 74-16 100-40 14 3 29 5 44 5 100 0 180-66 180-148S356 92 256 92z"
        />
        <Path
          fill="none"
          stroke={BRAND_COLOR}
          strokeWidth={44}
          strokeLinecap="round"
          strokeLinejoin="round"
          d="M178 178l78 132 78-132"
        />
        <Circle cx={256} cy={186} r={20} fill="#f2a541" />
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  plain: { flex: 1, backgroundColor: "#ffffff" },
  fill: { flex: 1 },
  content: { flexGrow: 1 },
  outside: { flexGrow: 1, alignItems: "center", justifyContent: "center", paddingVertical: 32 },
  patch: { borderRadius: 20, backgroundColor: BRAND_COLOR },
});
