/*
 * Hands the formatter of the chosen locale down the view tree. Views outside a provider get the
 * English one, whose texts need no loading.
 */
import { createContext, type ReactNode, useContext } from "react";
import { getFormatter, type MessageFormatter } from "@/i18n/formatter";
import { DEFAULT_LOCALE } from "@/i18n/translations";

const FormatterContext = createContext<MessageFormatter>(getFormatter(DEFAULT_LOCALE));

export function FormatterProvider({ locale, children }: { locale: string; children: ReactNode }) {
  return <FormatterContext value={getFormatter(locale)}>{children}</FormatterContext>;
}

export const useFormatter = (): MessageFormatter => useContext(FormatterContext);
