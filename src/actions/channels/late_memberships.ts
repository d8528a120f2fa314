import { Vadivi4 } from "@/client/vadivi4";
import type { ChannelMemberRecord, ChannelRecord } from "@/model/types/channels";

interface Question {
  number: number;
  answer: Promise<[ChannelRecord[], ChannelMemberRecord[]]>;
}

/** Questions about the user's memberships are numbered. */
let lastAsked = 0;
let lastOutdated = 0;
/** By team. */
const latestQuestions = new Map<string, Question>();

/** Memberships have changed, or may have, which the answers that are on their way need not know. */
export function outdateMemberships(): void {
  lastOutdated = lastAsked;
}

/** In place of an answer that may be older than what is known by now, that to a later question counts. */
async function findNewestAnswer(teamId: string, number: number): Question["answer"] {
  const answer = await Promise.all([Vadivi4.getMyChannels(teamId), Vadivi4.getMyChannelMembers(teamId)]);
  if (number > lastOutdated) {
    return answer;
  }
  const latest = latestQuestions.get(teamId);
  return latest && latest.number > lastOutdated ? latest.answer : askForMemberships(teamId);
}

/** The user's channels in a team, and what the user is in them. */
export function askForMemberships(teamId: string): Question["answer"] {
  lastAsked += 1;
  const question = { number: lastAsked, answer: findNewestAnswer(teamId, lastAsked) };
  latestQuestions.set(teamId, question);
  return question.answer;
}
