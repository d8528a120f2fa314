import { hashPassword } from "../passwords";
import { readChannel, writePost } from "../posting";
import type { Store } from "../store";
import {
  addChannel,
  addChannelMember,
  addPerson,
  addTeam,
  addTeamMember,
  conversationName,
} from "./builders";

export const DEMO_PASSWORD = "harbour-lights";

const password = hashPassword(DEMO_PASSWORD);
const MINUTE = 60_000;

export function seedDemo(store: Store, _url: string): void {
  const now = Date.now();
  const start = now - 21 * 24 * 60 * MINUTE;
  const person = (firstName: string, lastName: string, position: string, roles?: string) =>
    addPerson(store, { firstName, lastName, position, roles, createAt: start }, password);
  const mara = person("Mara", "Lindqvist", "Software engineer");
  const tomas = person("Tomas", "Okafor", "Operations", "system_user system_admin");
  const ines = person("Ines", "Duarte", "Designer");
  const team = addTeam(store, "harbour", "Harbour Crew", start);
  const people = [mara, tomas, ines];
  for (const { id } of people) {
    addTeamMember(store, team.id, id, id === tomas.id);
  }
  for (const [name, displayName] of [
    ["general", "General"],
    ["releases", "Releases"],
  ] as const) {
    const channel = addChannel(store, {
      teamId: team.id,
      name,
      displayName,
      creatorId: tomas.id,
      createAt: start,
    });
    for (const { id } of people) {
      addChannelMember(store, channel.id, id, start, id === tomas.id);
    }
    for (let index = 0; index < 80; index += 1) {
      const author = people[index % people.length] ?? mara;
      const message = `Message ${index + 1} in ${displayName}`;
      writePost(store, { channelId: channel.id, userId: author.id, message }, start + index * 300 * MINUTE);
    }
    readChannel(store, channel.id, mara.id, now);
  }
  const direct = addChannel(store, {
    type: "D",
    name: conversationName(mara.id, tomas.id),
    creatorId: tomas.id,
    createAt: start,
  });
  for (const { id } of [mara, tomas]) {
    addChannelMember(store, direct.id, id, start);
  }
  writePost(
    store,
    { channelId: direct.id, userId: tomas.id, message: "Have you seen the tide?" },
    now - MINUTE,
  );
}
