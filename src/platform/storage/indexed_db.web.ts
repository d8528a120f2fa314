const DATABASE = "velmora";
const VERSION = 2;
const TABLES = {
  values: {},
  secrets: {},
  files: {},
  /** Numbers its entries by itself. */
  changes: { autoIncrement: true },
};

type TableName = keyof typeof TABLES;

let opening: Promise<IDBDatabase> | undefined;

/** Also of a request that has its answer already, which tells of it no more. */
export function settle<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    const finish = () => (request.error ? reject(request.error) : resolve(request.result));
    if (request.readyState === "done") {
      finish();
    } else {
      request.onsuccess = finish;
      request.onerror = finish;
    }
  });
}

function openDatabase(): Promise<IDBDatabase> {
  opening ??= new Promise<IDBDatabase>((resolve, reject) => {
    const request = indexedDB.open(DATABASE, VERSION);
    request.onupgradeneeded = () => {
      for (const [table, options] of Object.entries(TABLES)) {
        if (!request.result.objectStoreNames.contains(table)) {
          request.result.createObjectStore(table, options);
        }
      }
    };
    request.onsuccess = () => {
      const database = request.result;
      const forget = () => {
        opening = undefined;
      };
      database.onclose = forget;
      database.onversionchange = () => {
        database.close();
        forget();
      };
      resolve(database);
    };
    request.onerror = () => reject(request.error);
  }).catch((error: unknown) => {
    opening = undefined;
    throw error;
  });
  return opening;
}

export const startingWith = (prefix: string): IDBKeyRange => IDBKeyRange.bound(prefix, `${prefix}\uffff`);

/**
 * Runs `work` in one transaction and answers once what it writes has left the page. A "strict" one is on disk by then, and
 * outlives an empty battery.
 */
export async function inTransaction<T>(
  table: TableName,
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Promise<T> | T,
  durability: IDBTransactionDurability = "default",
): Promise<T> {
  const database = await openDatabase();
  const transaction = database.transaction(table, mode, { durability });
  if (mode === "readonly") {
    return work(transaction.objectStore(table));
  }
  const committed = new Promise<void>((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error("The storage transaction was aborted"));
  });
  const [result] = await Promise.all([work(transaction.objectStore(table)), committed]);
  return result;
}
