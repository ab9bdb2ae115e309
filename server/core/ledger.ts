export interface Received {
  at: number;
  method: string;
  path: string;
  /** As text, without "?". */
  query: string;
  username: string | null;
  requestId: string | null;
  /** Null until answered, so also for what never gets an answer. */
  status: number | null;
}

export interface Applied {
  at: number;
  id: string;
  type: string;
  resourceType: string;
  resourceId: string;
  payload: unknown;
  username: string;
}

/** A photo that got its place in a record. Sent there once more, it isn't noted again. */
export interface PlacedPhoto {
  at: number;
  hash: string;
  resourceType: string;
  resourceId: string;
  parentChildId?: string;
  group: string;
  index?: number;
  username: string;
}

/** What reached the server and what it changed. Never holds bodies of requests or headers: those carry secrets. */
export interface Ledger {
  received: Received[];
  applied: Applied[];
  photos: PlacedPhoto[];
}
