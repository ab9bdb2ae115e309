/** Chromium gives the failure of a full disk a name only, and most callers look at the message. */
function described(failure: DOMException | null, otherwise: string): Error {
  if (failure?.name === 'QuotaExceededError') return new Error('The browser has no space left.', { cause: failure });
  return failure ?? new Error(otherwise);
}

/** The answer to one request of a transaction. */
export function answer<Result = unknown>(request: IDBRequest): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result as Result);
    request.onerror = () => reject(described(request.error, 'The browser gave no answer.'));
  });
}

/** Values by key in the browser's own database, where they outlast the page. Works in every open page at once. */
export function createBrowserStore(name: string) {
  let opening: Promise<IDBDatabase> | null = null;

  async function open(): Promise<IDBDatabase> {
    const request = indexedDB.open(name, 1);
    request.onupgradeneeded = () => void request.result.createObjectStore(name);
    const database = await answer<IDBDatabase>(request);
    // Some browsers close the database while the page is suspended.
    database.onclose = () => (opening = null);
    return database;
  }

  /** Runs the work in one transaction. Inside, only its own requests may be awaited. */
  return async function transact<Result>(
    mode: 'readonly' | 'readwrite',
    work: (values: IDBObjectStore) => Promise<Result>,
  ): Promise<Result> {
    opening ??= open();
    const database = await opening.catch((failure: unknown) => {
      opening = null;
      throw failure;
    });
    const transaction = database.transaction(name, mode, { durability: 'strict' });
    const values = transaction.objectStore(name);
    // What was read holds, however the transaction ends.
    if (mode === 'readonly') return work(values);
    const stored = new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(described(transaction.error, 'The browser stored nothing.'));
    });
    const [result] = await Promise.all([work(values), stored]);
    return result;
  };
}
