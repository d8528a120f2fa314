import { type ReactNode, useEffect, useRef } from "react";
import { ScrollView, StyleSheet, useWindowDimensions, View } from "react-native";
import { AppLogo } from "@/components/app_logo";
import { useScreen } from "@/components/navigator/use_screen";
import { BRAND_COLOR, GlobalStyles } from "@/components/sign_in/global_styles";
import { KeyboardSafeLayout } from "@/platform/views/keyboard_safe_layout";

const BRANDED_SCREEN = { barBackgroundColor: BRAND_COLOR, screenBackgroundColor: BRAND_COLOR };

interface SignInPageProps {
  /** On the brand's color the logo stands by itself; on white it sits on a patch of that color. */
  isBranded?: boolean;
  children: ReactNode;
}

/** The logo and what belongs under it, centred, and never behind the keyboard. */
export function SignInPage({ isBranded = false, children }: SignInPageProps) {
  const scroll = useRef<ScrollView>(null);
  const { setStyle } = useScreen();
  const { width } = useWindowDimensions();
  // The system's own bars lie on the screen, not on the page.
  useEffect(() => {
    if (isBranded) {
      setStyle(BRANDED_SCREEN);
    }
  }, [isBranded]);
  // The height changes, too, when the keyboard opens, and then the page has just scrolled to the field.
  useEffect(() => {
    scroll.current?.scrollTo({ x: 0, y: 0, animated: true });
  }, [width]);
  return (
    <View style={isBranded ? GlobalStyles.velmoraBackground : styles.plain}>
      <KeyboardSafeLayout>
        <ScrollView
          ref={scroll}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.content}
          style={styles.fill}
        >
          <View style={GlobalStyles.signupContainer}>
            <Logo isBranded={isBranded} />
            {children}
          </View>
        </ScrollView>
      </KeyboardSafeLayout>
    </View>
  );
}

/** Of the size that it has on the page in which the app starts. */
function Logo({ isBranded }: { isBranded: boolean }) {
  const size = isBranded ? 78 : 50;
  return (
    <View
      style={isBranded ? styles.logo : styles.patch}
      accessibilityRole="image"
      accessibilityLabel="Velmora"
    >
      <AppLogo width={size} height={size} color="#ffffff" dotColor="#f2a541" />
    </View>
  );
}

const styles = StyleSheet.create({
  plain: { flex: 1, backgroundColor: "#ffffff" },
  fill: { flex: 1 },
  content: { flexGrow: 1, alignItems: "center", justifyContent: "center", paddingVertical: 32 },
  logo: { padding: 17 },
  patch: { padding: 11, borderRadius: 20, backgroundColor: BRAND_COLOR },
});
