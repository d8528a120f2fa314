/*
 * Checks how links between a group and its teams are added, replaced and ended. Each row gives the
 * actions and the list of teams expected at the end.
 */
import { expect, test } from "vitest";
import { groupsReducer } from "@/state/reducers/entities/groups";
import type { ActionRecord } from "@/state/types/actions";

const link = (team_id: string, admin = false) => ({ group_id: "staff", team_id, admin });

/**
 * Links made by this action have admin set, which tells a replaced link from a loaded one.
 */
const linked = (team_id: string): ActionRecord => ({ type: "LINKED_GROUP_TEAM", data: link(team_id, true) });

const unlinked = (syncable_id: string): ActionRecord => ({
  type: "UNLINKED_GROUP_TEAM",
  data: { group_id: "staff", syncable_id },
});

const loaded: ActionRecord = {
  type: "RECEIVED_GROUP_TEAMS",
  group_id: "staff",
  data: [link("a"), link("b")],
};

test.each<[string, ActionRecord[], unknown]>([
  ["a first link makes the list", [linked("a")], [link("a", true)]],
  ["a repeated link replaces the held one", [loaded, linked("b")], [link("a"), link("b", true)]],
  ["an unknown team does not join a loaded list", [loaded, linked("c")], [link("a"), link("b")]],
  ["an ended link goes", [loaded, unlinked("a")], [link("b")]],
  ["an unknown link cannot end", [unlinked("a")], undefined],
])("%s", (_title, records, expected) => {
  const { syncables } = records.reduce(groupsReducer, groupsReducer(undefined, { type: "do_nothing" }));
  // In the last row the group must stay unknown, so undefined is expected and not an empty list.
  expect(syncables.staff?.teams).toEqual(expected);
});
