/** Flat portraits, put together from a few shapes. */

type Hair = "short" | "bob" | "bun" | "long" | "curls" | "bald" | "crop" | "scarf" | "waves" | "cap";

/**
 * What sets one portrait apart from another; face, eyes, nose and mouth have the same shape for
 * everyone. The colours go into the markup as they stand, so each has to be a valid SVG fill.
 */
interface Look {
  background: string;
  skin: string;
  hair: Hair;
  /**
   * Also colours the beard, and with a scarf the cloth. With a cap it shows in the beard alone,
   * and on a bald person without a beard it doesn't show at all.
   */
  hairColour: string;
  shirt: string;
  /**
   * Left out means no, as for the beard.
   */
  glasses?: boolean;
  beard?: boolean;
}

/**
 * Keyed by username, because the demo loads a person's picture as `person_` and the username. A
 * new person needs an entry here under exactly that name, or a drawing added by hand in
 * `drawings.ts`.
 */
export const LOOKS: Record<string, Look> = {
  maralindqvist: {
    background: "#f6c76b",
    skin: "#f3cfb3",
    hair: "bob",
    hairColour: "#b5532a",
    shirt: "#23546b",
  },
  tomasokafor: {
    background: "#8fc9c3",
    skin: "#7a4a2e",
    hair: "crop",
    hairColour: "#1f1716",
    shirt: "#e86a4f",
    beard: true,
  },
  inesduarte: {
    background: "#e9a6a0",
    skin: "#e0ac86",
    hair: "bun",
    hairColour: "#3a2420",
    shirt: "#f7efe0",
  },
  ravikelkar: {
    background: "#a9c1ea",
    skin: "#b97d50",
    hair: "short",
    hairColour: "#231a17",
    shirt: "#2f3d5c",
    glasses: true,
  },
  hanakubik: {
    background: "#c7dba0",
    skin: "#f5d6bf",
    hair: "long",
    hairColour: "#e0b45c",
    shirt: "#6c4a8c",
  },
  ottowexler: {
    background: "#9ab7c9",
    skin: "#f0c7a8",
    hair: "cap",
    hairColour: "#d9d4cc",
    shirt: "#284a63",
    beard: true,
  },
  leilasabri: {
    background: "#f3d9b1",
    skin: "#d69d74",
    hair: "scarf",
    hairColour: "#2f7d78",
    shirt: "#3d4f54",
  },
  jonashallberg: {
    background: "#b9d8c2",
    skin: "#f2cdb4",
    hair: "waves",
    hairColour: "#8a5a34",
    shirt: "#c8503c",
  },
  yukimorikawa: {
    background: "#d3c3e6",
    skin: "#f0c9a4",
    hair: "bob",
    hairColour: "#1d1b22",
    shirt: "#f0a63c",
    glasses: true,
  },
  nadiaostrov: {
    background: "#8fa6b8",
    skin: "#f1cdb6",
    hair: "short",
    hairColour: "#5c5f66",
    shirt: "#1f2b33",
  },
  samuelodili: {
    background: "#f2b880",
    skin: "#6b402a",
    hair: "bald",
    hairColour: "#2a1c18",
    shirt: "#2d7a5f",
  },
  claramonnet: {
    background: "#a6d3e0",
    skin: "#efc3a0",
    hair: "curls",
    hairColour: "#6a3a24",
    shirt: "#d8497a",
  },
  pilarquintal: {
    background: "#e8d07c",
    skin: "#d8a27c",
    hair: "long",
    hairColour: "#2b1b17",
    shirt: "#8c2f39",
  },
  signehalvard: {
    background: "#b6cfe0",
    skin: "#f3cfb3",
    hair: "bun",
    hairColour: "#d9c28a",
    shirt: "#2b3f57",
    glasses: true,
  },
  udobrandl: {
    background: "#f0b7a4",
    skin: "#efc3a0",
    hair: "waves",
    hairColour: "#4a3426",
    shirt: "#f0c040",
  },
  wandakeel: {
    background: "#d8b4d8",
    skin: "#e8b894",
    hair: "curls",
    hairColour: "#8c2f39",
    shirt: "#3b2a4f",
  },
  gregorwalsh: {
    background: "#c9c4b8",
    skin: "#efc4a8",
    hair: "bald",
    hairColour: "#a85f32",
    shirt: "#5a6b3c",
    beard: true,
  },
};

/**
 * Hair that lies behind the head. It is painted before shoulders, neck and face, which cover its
 * middle and leave the sides showing. A style that is missing here has nothing at the back.
 */
const BEHIND: Partial<Record<Hair, string>> = {
  bob: '<path d="M39 66 q0-40 41-40 t41 40 v32 q0 10-12 10 H51 q-12 0-12-10z"/>',
  long: '<path d="M38 66 q0-41 42-41 t42 41 v62 q-14 10-42 10 t-42-10z"/>',
  bun: '<circle cx="80" cy="24" r="14"/>',
  curls:
    '<circle cx="46" cy="60" r="17"/><circle cx="114" cy="60" r="17"/><circle cx="44" cy="82" r="15"/><circle cx="116" cy="82" r="15"/>',
  scarf: '<path d="M38 70 q0-44 42-44 t42 44 q0 40-12 56 H50 q-12-16-12-56z"/>',
};

/**
 * Hair over the forehead, painted after the face; every style needs an entry. A shape without a
 * fill takes the colour of the group around it, while the cap's brim brings its own and stays dark
 * whatever colour the cap has.
 */
const ON_TOP: Record<Hair, string> = {
  short: '<path d="M47 66 q-4-36 33-36 q37 0 33 36 q-5-16-14-20 q-22 5-38-2 q-10 6-14 22z"/>',
  bob: '<path d="M45 72 q-3-42 35-42 t35 42 q-8-6-12-22 q-20 6-46 0 q-4 16-12 22z"/>',
  bun: '<path d="M46 66 q-2-36 34-36 t34 36 q-10-18-34-18 t-34 18z"/>',
  long: '<path d="M45 76 q-4-46 35-46 t35 46 q-6-22-28-30 q-28 6-42 30z"/>',
  curls:
    '<circle cx="58" cy="42" r="14"/><circle cx="80" cy="35" r="15"/><circle cx="102" cy="42" r="14"/><circle cx="69" cy="44" r="11"/><circle cx="92" cy="44" r="11"/>',
  bald: "",
  crop: '<path d="M47 60 q0-30 33-30 t33 30 q-8-13-33-13 t-33 13z"/>',
  scarf: '<path d="M44 74 q-2-44 36-44 t36 44 q-6-26-36-26 t-36 26z"/>',
  waves:
    '<path d="M45 66 q-6-20 8-29 q10-14 30-10 q26-2 32 18 q4 12-2 22 q-4-12-12-18 q-14 4-24-3 q-20 2-32 20z"/>',
  cap: '<path d="M45 56 q0-28 35-28 t35 28z"/><path d="M42 54 h76 q6 8-2 9 H44 q-8-1-2-9z" fill="#22384a"/>',
};

/**
 * Paints from back to front, since in SVG a later shape covers an earlier one: a face painted
 * after the front hair would hide the fringe. The head is centred on x = 80, so the eyes sit at 67
 * and 93, 13 to either side, and the glasses use the same two centres. Whoever moves the eyes has
 * to move the glasses too.
 */
export function drawPortrait({ background, skin, hair, hairColour, shirt, glasses, beard }: Look): string {
  // Leaves `hairColour` to the beard: ottowexler wears a #2f4f66 cap above a #d9d4cc beard.
  const capColour = hair === "cap" ? "#2f4f66" : hairColour;
  // The shoulders run down to y = 166, past the edge at 160, so that no gap is left at the bottom.
  // The size has to agree with the 160 by 160 that `drawings.ts` notes for each portrait.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 160" width="160" height="160">
    <rect width="160" height="160" fill="${background}"/>
    <circle cx="80" cy="150" r="86" fill="#fff" opacity=".16"/>
    <g fill="${hairColour}">${BEHIND[hair] ?? ""}</g>
    <path d="M20 166 q2-46 60-46 t60 46z" fill="${shirt}"/>
    <path d="M66 98 h28 v22 q-14 14-28 0z" fill="${skin}"/>
    <path d="M66 104 q14 14 28 0 v6 q-14 12-28 0z" fill="#000" opacity=".14"/>
    <circle cx="46" cy="76" r="7" fill="${skin}"/><circle cx="114" cy="76" r="7" fill="${skin}"/>
    <path d="M47 64 q0-34 33-34 t33 34 q0 46-33 46 t-33-46z" fill="${skin}"/>
    ${beard ? `<path d="M48 76 q4 14 14 12 q18-8 36 0 q10 2 14-12 q0 38-32 38 t-32-38z" fill="${hairColour}"/>` : ""}
    <g fill="${capColour}">${ON_TOP[hair]}</g>
    <g fill="#2b2422">
      <ellipse cx="67" cy="74" rx="3.4" ry="4.2"/><ellipse cx="93" cy="74" rx="3.4" ry="4.2"/>
    </g>
    <g fill="none" stroke="#2b2422" stroke-linecap="round" stroke-width="2.6" opacity=".75">
      <path d="M61 65 q6-4 12 0"/><path d="M87 65 q6-4 12 0"/>
    </g>
    <path d="M79 78 q-3 8 3 8" fill="none" stroke="#000" opacity=".28" stroke-width="2.4" stroke-linecap="round"/>
    <path d="M70 94 q10 9 20 0" fill="none" stroke="#9c3f35" stroke-width="3" stroke-linecap="round"/>
    ${
      glasses
        ? '<g fill="#fff" fill-opacity=".25" stroke="#2b2422" stroke-width="2.4"><circle cx="67" cy="75" r="10"/><circle cx="93" cy="75" r="10"/><path d="M77 74 h6" fill="none"/></g>'
        : ""
    }
  </svg>`;
}
