export interface Received {
  at: number;
  method: string;
  path: string;
  /** As text, without "?". */
  query: string;
  username: string | null;
  requestId: string | null;
  /** Null until the answer is sent. It stays null for a request that gets none. */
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

/** A photo that was put into a record. A repeated upload to the same place adds no entry. */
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
