import type { ChoiceOption } from "@/model/types/integrations";

// No server looks at the records that integrations send: anything may be missing, or be something else.

type Json = Readonly<Record<string, unknown>>;

export const isObject = (value: unknown): value is Json => value !== null && typeof value === "object";

export const toRecords = (value: unknown): Json[] => (Array.isArray(value) ? value.filter(isObject) : []);

/** Integrations also write numbers where a text is meant. */
export const pickTexts = <Name extends string>(
  record: Json,
  names: readonly Name[],
  read = (text: string) => text,
) =>
  Object.fromEntries(
    names.flatMap((name) => {
      const value = record[name];
      return typeof value === "string" || typeof value === "number" ? [[name, read(String(value))]] : [];
    }),
  ) as Partial<Record<Name, string>>;

/** What a menu offers. */
export const readOptions = (value: unknown): ChoiceOption[] =>
  toRecords(value).map((option) => ({ text: "", value: "", ...pickTexts(option, ["text", "value"]) }));
