/** Whatever a list can show: people, channels, options, names. */
export type ListItem = string | { id?: string; value?: string };

export const getKey = (item: ListItem): string =>
  typeof item === "string" ? item : (item.id ?? item.value ?? "");

export interface ListSection<Item> {
  /** Its title. */
  id: string;
  data: readonly Item[];
}

/** Either plain rows or such below titles. */
export type ListRows<Item> =
  | { data: readonly Item[]; sections?: undefined }
  | { data?: undefined; sections: readonly ListSection<Item>[] };
