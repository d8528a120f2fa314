import type { ReactNode } from "react";
import { KeyboardAvoidingView } from "react-native";

/** Fills its place, and ends at the keyboard's upper edge while there is one. */
export function KeyboardSafeLayout({ children }: { children: ReactNode }) {
  return (
    <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
      {children}
    </KeyboardAvoidingView>
  );
}
