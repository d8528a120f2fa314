/*
 * Fills a store with one team and as many people, channels, posts and pictures as the given size
 * asks for. The choices come from one seeded generator, while the times hang on the current clock
 * and cover the past year. Each step draws on lists made before it: people become channel members,
 * members become writers, and the pages must exist before posts can link to them. For the length
 * of the run the store takes its ids from a source built on the same generator, and at the end it
 * gets the usual one back.
 */
import { hashPassword } from "../passwords";
import { describeReactions } from "../post_metadata";
import { readChannel, writePost } from "../posting";
import { createIdSource, createRandom, randomId } from "../random";
import {
  addChannel,
  addChannelMember,
  addFile,
  addPerson,
  addTeam,
  addTeamMember,
  conversationName,
  setPreference,
} from "../records";
import type { Store } from "../store";
import { addArticles } from "./articles";
import { DEMO_PASSWORD } from "./demo";
import { loadFile } from "./seed_files";

export interface SeedSize {
  /**
   * Direct conversations are counted in here, but the channel for pictures comes on top.
   */
  channels: number;
  people: number;
  posts: number;
  /** In a channel of their own. */
  pictures?: number;
}

export const LARGE: SeedSize = { channels: 2000, people: 1000, posts: 50_000, pictures: 1000 };

/** Is a member of everything. */
export const GENERATED_USER = "personone";

const DAY_MS = 24 * 60 * 60 * 1000;
/**
 * An upper limit, since the random draw can name somebody twice. The first channel has everybody.
 */
const MEMBERS_PER_CHANNEL = 12;
/**
 * A share of the year, not of the posts: 0.1 of 365 days leaves the last 36.5 days unread.
 */
const UNREAD_SHARE = 0.1;
/** Of the conversations, so many are in the first channel, which makes that one long. */
const GENERAL_SHARE = 0.045;
const MINUTE_MS = 60_000;
const LONGEST_CONVERSATION = 11;
/** Of the channels, so many are conversations between two people. */
const DIRECT_SHARE = 0.05;

const PICTURES = ["coast.png", "heron.png", "harbour_morning.png", "boatshed.png"];

/** Every so many posts have reactions, and link to a page that has something to say about itself. */
const RICH_POSTS = 3;
const REACTIONS = ["thumbsup", "tada"];
const PAGES = 300;

const WORDS =
  "the tide boat berth water level plan gauge harbour index query table test `build` release phone screen list wind rope morning **Friday** before after until because works breaks again slowly ~general done".split(
    " ",
  );

/** The demo's articles, each at many addresses. */
function addPages(store: Store, url: string): string[] {
  // The articles have to be in the store first, because the pages reuse their previews. The copy
  // into an array fixes the list before new addresses go into the same map. With 4 articles, page
  // 5 would show the preview of article 1.
  addArticles(store, url);
  const articles = [...store.linkPreviews];
  return Array.from({ length: PAGES }, (_, index) => {
    const [address, preview] = articles[index % articles.length] ?? ["", {}];
    const page = `${address}?page=${index}`;
    store.linkPreviews.set(page, preview);
    return page;
  });
}

/** Data of any size, for benchmarks: one team, in which the first person sees every channel. */
export function seedGenerated(store: Store, url: string, size: SeedSize): void {
  // Sizes with the same sum of posts and channels start from the same seed.
  const random = createRandom(size.posts + size.channels);
  const pick = (count: number) => Math.floor(random() * count);
  const now = Date.now();
  const start = now - 365 * DAY_MS;
  store.newId = createIdSource(random);

  const password = hashPassword(DEMO_PASSWORD);
  const people = Array.from({ length: size.people }, (_, index) => {
    const lastName = index === 0 ? "One" : String(index + 1);
    return addPerson(
      store,
      { firstName: "Person", lastName, createAt: start },
      index === 0 ? password : undefined,
    ).id;
  });
  const [first = ""] = people;
  const team = addTeam(store, "large", "Large Team", start);
  for (const person of people) {
    addTeamMember(store, team.id, person);
  }

  // One person is taken off because nobody has a conversation with themselves. For LARGE this is
  // the smaller of 100 and 999, so channels 1 to 100 are direct ones with the people at the same
  // indexes.
  const directCount = Math.min(Math.floor(size.channels * DIRECT_SHARE), size.people - 1);
  const channels = Array.from({ length: size.channels }, (_, index) => {
    const partner = index > 0 && index <= directCount ? people[index] : undefined;
    const channel = partner
      ? addChannel(store, {
          type: "D",
          name: conversationName("D", [first, partner]),
          creatorId: first,
          createAt: start,
        })
      : addChannel(store, {
          teamId: team.id,
          name: index === 0 ? "general" : `channel-${index}`,
          displayName: index === 0 ? "General" : `Channel ${index}`,
          creatorId: first,
          createAt: start,
        });
    const others = Array.from(
      { length: MEMBERS_PER_CHANNEL - 1 },
      () => people[pick(people.length)] ?? first,
    );
    const members = index === 0 ? people : partner ? [first, partner] : [first, ...others];
    // The draw can repeat a person or hit the first one again, and the set adds each of them once.
    for (const member of new Set(members)) {
      addChannelMember(store, channel.id, member, start);
    }
    if (partner) {
      setPreference(store, first, "direct_channel_show", partner);
    }
    // Also where everybody may write, few do.
    return { id: channel.id, writers: members.slice(1, MEMBERS_PER_CHANNEL) };
  });

  const pages = addPages(store, url);
  const unreadFrom = now - 365 * DAY_MS * UNREAD_SHARE;
  let time = start;
  let isRead = false;
  let place = 0;
  let conversationEnd = 0;
  for (let count = 0; count < size.posts; count += 1) {
    if (count < conversationEnd) {
      time += MINUTE_MS;
    } else {
      place = random() < GENERAL_SHARE ? 0 : pick(channels.length);
      // The post at this count belongs to the conversation too, so one has 1 to 11 posts, which
      // follow each other by a minute.
      conversationEnd = count + 1 + pick(LONGEST_CONVERSATION);
      // Spreads the conversations over the time that is left, taking about half of the longest
      // length as their average. With 50,000 posts to go and a year left, the divisor is about
      // 9092 and the jump about 58 minutes. The divisor stays above 1, so a jump takes only part
      // of the time left.
      time += (now - time) / ((2 * (size.posts - count)) / LONGEST_CONVERSATION + 1);
    }
    // Happens once, before the first post past the limit is written, so that this post and the
    // later ones come after the reading.
    if (!isRead && time > unreadFrom) {
      isRead = true;
      for (const { id } of channels) {
        readChannel(store, id, first, time);
      }
    }
    const { id, writers } = channels[place] ?? { id: "", writers: [] };
    const words = Array.from({ length: 4 + pick(24) }, () => WORDS[pick(WORDS.length)]);
    const isRich = count % RICH_POSTS === 0;
    const message = [...words, ...(isRich ? [pages[pick(pages.length)]] : [])].join(" ");
    // In a direct conversation the partner is the only writer. Without writers, the first person
    // writes.
    const userId = writers[pick(writers.length)] ?? first;
    const { post } = writePost(store, { channelId: id, userId, message }, time);
    if (isRich) {
      const reactions = REACTIONS.map((name) => ({ user_id: first, post_id: post.id, emoji_name: name }));
      store.posts.set(post.id, { ...post, ...describeReactions(store, post.metadata, reactions) });
    }
  }

  // Made after the loop and kept out of the list of channels, so that no generated text lands in
  // it.
  const pictures = addChannel(store, {
    teamId: team.id,
    name: "pictures",
    displayName: "Pictures",
    creatorId: first,
    createAt: start,
  });
  addChannelMember(store, pictures.id, first, start);
  const { pictures: pictureCount = 0 } = size;
  for (let count = 0; count < pictureCount; count += 1) {
    const place = { userId: first, channelId: pictures.id };
    // Counts back from now: of 1000 pictures the first is 1000 minutes old and the last one
    // minute.
    const sentAt = now - (pictureCount - count) * MINUTE_MS;
    const name = PICTURES[count % PICTURES.length] ?? "";
    const file = addFile(store, loadFile(name), place, sentAt);
    writePost(store, { ...place, message: `Picture ${count + 1}`, fileIds: [file.id] }, sentAt);
  }
  store.newId = randomId;
}
