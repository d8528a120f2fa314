import type { ReactElement } from "react";
import type { MessageDescriptor } from "@/i18n/message";
import type { Trigger } from "@/model/suggestions/triggers";

/** Suggestions of one kind, each known by an id. */
export interface SuggestionSection {
  key: string;
  /** Its caption. */
  title?: MessageDescriptor;
  isLoading?: boolean;
  ids: readonly string[];
  rowHeight: number;
  renderRow: (id: string) => ReactElement;
  /** What a choice takes the place of. */
  trigger: Trigger;
  getCompletion: (id: string) => string;
  /** Whether what was written may well be meant as it is. Then nothing is selected until somebody moves there. */
  isDoubtful?: boolean;
}

export const TITLE_HEIGHT = 26;
export const LINE_HEIGHT = 1;

/** A section in its list. */
export interface PlacedSection extends SuggestionSection {
  top: number;
  height: number;
  /** Of its first row, counted through all sections. */
  firstPlace: number;
}

export interface Suggestion {
  section: PlacedSection;
  id: string;
}

export const getTitleHeight = ({ title }: SuggestionSection): number => (title ? TITLE_HEIGHT : 0);

export const getPitch = ({ rowHeight }: SuggestionSection): number => rowHeight + LINE_HEIGHT;

export function placeSections(sections: readonly SuggestionSection[]): PlacedSection[] {
  let top = 0;
  let firstPlace = 0;
  return sections.map((section) => {
    const height = getTitleHeight(section) + section.ids.length * getPitch(section);
    const placed = { ...section, top, height, firstPlace };
    top += height;
    firstPlace += section.ids.length;
    return placed;
  });
}

export function findSuggestion(sections: readonly PlacedSection[], place: number): Suggestion | undefined {
  for (const section of sections) {
    const id = section.ids[place - section.firstPlace];
    if (id !== undefined) {
      return { section, id };
    }
  }
  return undefined;
}

/** Where a suggestion is now that the sections may have changed; nothing when it is gone. */
export function findPlace(
  sections: readonly PlacedSection[],
  { section, id }: Suggestion,
): number | undefined {
  const present = sections.find(({ key }) => key === section.key);
  const index = present?.ids.indexOf(id) ?? -1;
  return present && index >= 0 ? present.firstPlace + index : undefined;
}

/** Whether a choice would change nothing but the blank after it. */
export function isWritten({ section, id }: Suggestion): boolean {
  const { trigger, getCompletion } = section;
  return getCompletion(id).trim().toLowerCase() === trigger.text.toLowerCase();
}
