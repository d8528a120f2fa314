import type { ReactElement } from "react";
import type { MessageDescriptor } from "@/i18n/message";
import type { MatchTrigger } from "@/model/suggestions/triggers";

/** Suggestions of one kind, each known by an id. */
export interface SuggestionSection {
  key: string;
  /** Its caption. */
  title?: MessageDescriptor;
  isLoading?: boolean;
  ids: readonly string[];
  rowHeight: number;
  renderRow: (id: string) => ReactElement;
  /** Finds what a choice takes the place of. That grows with each letter, while the section often stays as it is. */
  match: MatchTrigger;
  getCompletion: (id: string) => string;
  /** Does something else with a choice than to write it. */
  onChoose?: (id: string) => void;
  /** The likeliest one, which a key chooses before somebody has moved; the first unless told otherwise. */
  likeliestId?: string;
  /** Whether the text may well be meant as it stands. Then only who moves to a suggestion chooses it with a key. */
  isComplete: boolean;
}

/** The sections with something to show. One whose rows are on their way waits for them beside others, but not alone. */
export function getShownSections(sections: readonly SuggestionSection[]): SuggestionSection[] {
  const hasRows = sections.some(({ ids }) => ids.length > 0);
  return hasRows ? sections.filter(({ ids, isLoading }) => ids.length > 0 || isLoading) : [];
}

/** Of a row with one line. */
export const PLAIN_ROW_HEIGHT = 44;

/** Before the first row. */
export const NOWHERE = -1;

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

/** Where a suggestion is now that the sections may have changed. */
export function findPlace(sections: readonly PlacedSection[], { section, id }: Suggestion): number {
  const present = sections.find(({ key }) => key === section.key);
  const index = present?.ids.indexOf(id) ?? NOWHERE;
  return present && index !== NOWHERE ? present.firstPlace + index : NOWHERE;
}

/** What a key chooses before somebody has moved. */
export function findLikeliest(sections: readonly PlacedSection[]): Suggestion | undefined {
  const [section] = sections;
  const id = section?.likeliestId ?? section?.ids[0];
  return section && id !== undefined && !section.isComplete ? { section, id } : undefined;
}
