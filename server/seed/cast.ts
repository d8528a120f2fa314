/*
 * Describes who and what the demo consists of: people, teams, rooms and conversations, as plain
 * data for the code that fills the store. Everything refers to people by a short lower-case key,
 * and rooms refer to teams in the same way. Demo carries the store and the name tables that go
 * with it, and who turns a key into a user record.
 */
import type { UserRecord, UserStatus } from "@/model/types/users";
import type { AccessChoice } from "../access_rules";
import type { Store } from "../store";

export interface Person {
  /**
   * First name, then last name.
   */
  name: [string, string];
  position: string;
  /**
   * Given here by hand and independent of automaticReply: the types do not require an "ooo" status
   * to come with a reply.
   */
  status: UserStatus;
  /** The app's for this person; English unless told otherwise. */
  locale?: string;
  /** What the server answers while the person is away. */
  automaticReply?: string;
}

/** By the name that the conversations use. */
export const PEOPLE: Record<string, Person> = {
  mara: { name: ["Mara", "Lindqvist"], position: "Software engineer", status: "offline" },
  tomas: { name: ["Tomas", "Okafor"], position: "Operations", status: "online" },
  ines: { name: ["Ines", "Duarte"], position: "Designer", status: "online" },
  ravi: { name: ["Ravi", "Kelkar"], position: "Data engineer", status: "online" },
  hana: { name: ["Hana", "Kubik"], position: "Test engineer", status: "away" },
  otto: { name: ["Otto", "Wexler"], position: "Harbour liaison", status: "online" },
  leila: { name: ["Leila", "Sabri"], position: "Product lead", status: "dnd" },
  jonas: { name: ["Jonas", "Hallberg"], position: "Mobile engineer", status: "online" },
  yuki: { name: ["Yuki", "Morikawa"], position: "Web engineer", status: "away" },
  nadia: {
    name: ["Nadia", "Ostrov"],
    position: "Security engineer",
    status: "ooo",
    automaticReply:
      "I am on a boat without a network until Monday. If I ask you for a password before then, it isn't me.",
  },
  samuel: { name: ["Samuel", "Odili"], position: "Support", status: "online" },
  clara: { name: ["Clara", "Monnet"], position: "Technical writer", status: "offline", locale: "fr" },
  harbour: { name: ["Harbour", "Master"], position: "Counts votes and announces releases", status: "online" },
};
/**
 * The keys must differ from those in PEOPLE, because conversations mix both groups and name people
 * by key alone. An organization is required by the type but may be empty.
 */
export const OUTSIDERS: Record<string, Person & { organization: string }> = {
  pilar: { name: ["Pilar", "Quintal"], position: "", status: "online", organization: "Elmswick harbour" },
  gregor: { name: ["Gregor", "Walsh"], position: "", status: "away", organization: "Northquay boatyard" },
  signe: { name: ["Signe", "Halvard"], position: "", status: "online", organization: "Little Quay customs" },
  udo: { name: ["Udo", "Brandl"], position: "", status: "online", organization: "Fenders & More" },
  wanda: { name: ["Wanda", "Keel"], position: "", status: "offline", organization: "" },
};
/**
 * Taken from PEOPLE, so a person added there joins the Tidewatch team, and every room of it
 * without a list of members, with no further change. Outsiders are not included and so belong to
 * no team.
 */
const CREW = Object.keys(PEOPLE);

/**
 * The keys double as the type of a room's team, so a room with a misspelt team does not compile.
 * The names of members are plain strings and are not checked that way.
 */
export const TEAMS = {
  tidewatch: { displayName: "Tidewatch", members: CREW },
  boathouse: {
    displayName: "Boathouse",
    members: ["mara", "tomas", "otto", "jonas", "yuki", "clara", "hana", "harbour"],
  },
};

/**
 * A room is identified by its team and name together, since both teams have a room called
 * "general". The file with its text is named separately: "fax-gateway" uses "fax_gateway", and the
 * general room of the Boathouse uses "boathouse_general". Harbour Log has no such file.
 */
export interface Room {
  team: keyof typeof TEAMS;
  name: string;
  displayName: string;
  /** The file with what was said. */
  text?: string;
  purpose: string;
  header?: string;
  /**
   * Independent of the list of members: Data Questions has a short list and yet is not private.
   */
  isPrivate?: boolean;
  isArchived?: boolean;
  /** The whole team unless told otherwise. */
  members?: string[];
  /**
   * Keys of people who should also be members of the room, as muting is a matter of one's own
   * membership.
   */
  mutedBy?: string[];
}

/**
 * Whoever is listed as a member of a room also belongs to the room's team. Nothing checks this, so
 * keep it in mind when adding a name to a Boathouse room, whose team is only part of the crew.
 */
export const ROOMS: Room[] = [
  {
    team: "tidewatch",
    name: "general",
    displayName: "General",
    text: "general",
    purpose: "What concerns everybody",
    header: "East coast start: first Monday of next month :lighthouse:",
  },
  {
    team: "tidewatch",
    name: "engineering",
    displayName: "Engineering",
    text: "engineering",
    purpose: "Code, numbers and arguments about names",
    header: "Read before you ask: [How we write error messages]({server}/demo/error-messages)",
  },
  {
    team: "tidewatch",
    name: "releases",
    displayName: "Releases",
    text: "releases",
    purpose: "What went out, and when",
  },
  {
    team: "tidewatch",
    name: "incidents",
    displayName: "Incidents",
    text: "incidents",
    purpose: "What went wrong, and what we learned",
    header: "On call this week: @tomasokafor",
  },
  {
    team: "tidewatch",
    name: "design",
    displayName: "Design",
    text: "design",
    purpose: "Drafts and opinions",
  },
  {
    team: "tidewatch",
    name: "visitors",
    displayName: "Visitors",
    text: "visitors",
    purpose: "Boats that want to stay the night",
    header: "Type `/berth` to ask for a place",
  },
  {
    team: "tidewatch",
    name: "fax-gateway",
    displayName: "Fax Gateway",
    text: "fax_gateway",
    purpose: "Paper, by telephone",
    isArchived: true,
  },
  {
    team: "tidewatch",
    name: "harbour-log",
    displayName: "Harbour Log",
    purpose: "The watch writes down every boat that moves",
    header: "Channel 12 on the radio",
  },
  {
    team: "tidewatch",
    name: "coffee-corner",
    displayName: "Coffee Corner",
    text: "coffee_corner",
    purpose: "The important things",
    mutedBy: ["mara"],
  },
  {
    team: "tidewatch",
    name: "release-crew",
    displayName: "Release Crew",
    text: "release_crew",
    purpose: "The small round for the east coast start",
    isPrivate: true,
    members: ["mara", "leila", "ines", "ravi", "nadia", "samuel"],
  },
  {
    team: "tidewatch",
    name: "data-questions",
    displayName: "Data Questions",
    text: "data_questions",
    purpose: "Ask for a number, get a number",
    members: ["ravi", "leila", "otto", "samuel"],
  },
  {
    team: "boathouse",
    name: "general",
    displayName: "Boat Shed",
    text: "boathouse_general",
    purpose: "Evenings with an old boat",
  },
  {
    team: "boathouse",
    name: "restoration",
    displayName: "Restoration",
    text: "restoration",
    purpose: "Planks, cotton and green paint",
    members: ["mara", "tomas", "otto", "jonas", "yuki", "clara"],
  },
  {
    team: "boathouse",
    name: "provisions",
    displayName: "Provisions",
    text: "provisions",
    purpose: "Bread and rope",
  },
  {
    team: "boathouse",
    name: "sea-songs",
    displayName: "Sea Songs",
    text: "sea_songs",
    purpose: "All the verses, also the ones about the goat",
    members: ["otto", "clara", "jonas"],
  },
];

/**
 * Conversations of type "D" have two members from PEOPLE and those of type "G" have three. Those
 * of type "E" pair somebody from PEOPLE with somebody from OUTSIDERS.
 */
interface Conversation {
  type: "D" | "G" | "E";
  /**
   * The order matters where a choice is given: the first member makes it, and the second is the
   * one from outside. Swapping them would turn the choice round.
   */
  members: string[];
  /**
   * The name of the text for this conversation, in the same style as a room's text; unlike there,
   * it is required.
   */
  text: string;
  /** How the first one treats the chats of the second, who is from outside. */
  choice?: AccessChoice;
}

/** Outside the teams. */
export const CONVERSATIONS: Conversation[] = [
  { type: "D", members: ["mara", "tomas"], text: "direct_tomas" },
  { type: "D", members: ["mara", "ines"], text: "direct_ines" },
  { type: "D", members: ["mara", "hana"], text: "direct_hana" },
  { type: "D", members: ["mara", "harbour"], text: "direct_harbour" },
  { type: "D", members: ["mara", "nadia"], text: "direct_nadia" },
  { type: "D", members: ["tomas", "otto"], text: "direct_otto" },
  { type: "D", members: ["nadia", "samuel"], text: "direct_samuel" },
  { type: "G", members: ["mara", "jonas", "yuki"], text: "group_sail" },
  { type: "E", members: ["mara", "pilar"], text: "outside_pilar", choice: "never" },
  { type: "E", members: ["mara", "signe"], text: "outside_signe", choice: "once" },
  { type: "E", members: ["mara", "udo"], text: "outside_udo", choice: "ignore" },
  { type: "E", members: ["mara", "wanda"], text: "outside_wanda", choice: "block" },
  { type: "E", members: ["mara", "gregor"], text: "outside_gregor", choice: "" },
  { type: "E", members: ["tomas", "gregor"], text: "outside_boatyard", choice: "never" },
];

/**
 * Passed around as one object, so that code needing a person or post by name gets the tables
 * together with the store they belong to.
 */
export interface Demo {
  store: Store;
  /**
   * The server's address, which addArticles joins with paths that begin with a slash.
   */
  url: string;
  now: number;
  start: number;
  /** By the names that the conversations use. */
  people: Map<string, UserRecord>;
  /** The addresses of posts, by the names that the conversations give them. */
  posts: Map<string, string>;
}

/**
 * Throws on an unknown name instead of returning undefined, so a misspelt name in a conversation
 * stops at once with the name in the message, and callers need no check of their own.
 */
export function who({ people }: Demo, name: string): UserRecord {
  const person = people.get(name);
  if (!person) {
    throw new Error(`Nobody is called "${name}".`);
  }
  return person;
}
