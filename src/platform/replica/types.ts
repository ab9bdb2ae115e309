import type { SqlValue } from '../database/types';

/** Its tables by name. Each also has the text column `id`. */
export type ReplicaSchema = Readonly<Record<string, ReplicaTable>>;

export interface ReplicaTable {
  columns: Readonly<Record<string, 'text' | 'real' | 'integer'>>;
  /** The columns of each index, by its name. */
  indexes?: Readonly<Record<string, readonly string[]>>;
}

/** The status as the sync client reports it. */
export interface ReplicaStatus {
  connected: boolean;
  connecting: boolean;
  downloading: boolean;
  uploading: boolean;
  /** Everything has arrived once; it stays true after a restart. */
  hasSynced: boolean;
  lastSyncedAt: Date | null;
  downloadError: Error | null;
  uploadError: Error | null;
  /** How far the running download is. */
  progress: { fraction: number; done: number; total: number } | null;
}

export interface ReplicaCredentials {
  endpoint: string;
  token: string;
  expiresAt: Date;
}

/** Changes that somebody made in the replica itself, waiting to be sent. */
export interface PendingWrites {
  /** The table of each change. */
  tables: readonly string[];
  complete(): Promise<void>;
}

export interface ReplicaConnector {
  fetchCredentials(): Promise<ReplicaCredentials>;
  uploadData(replica: Replica): Promise<void>;
}

export interface ConnectOptions {
  connectionMethod: 'http';
}

export interface LiveQuery {
  sql: string;
  params?: readonly SqlValue[];
  /** The names of those that it reads. */
  tables: readonly string[];
}

/** A database that the sync service fills. It is only read here. */
export interface Replica {
  /** Rejects when the file can't be opened; the next call tries again. By then the status tells of earlier syncs. */
  ready(): Promise<void>;
  /** Resolves after the first attempt, also when that failed: the client goes on trying, and its status says why. */
  connect(connector: ReplicaConnector, options: ConnectOptions): Promise<void>;
  disconnect(): Promise<void>;
  /** Ends the sync and empties all tables; what it knew of the service is forgotten too. */
  disconnectAndClear(): Promise<void>;
  /** Ends the sync and applies the schema again, which creates the tables that the file lacks. Connect again afterwards. */
  refreshSchema(): Promise<void>;
  all<Row>(sql: string, params?: readonly SqlValue[]): Promise<Row[]>;
  /**
   * Gives the rows once, and anew after each change of a table that the query reads. Each row is a text of JSON: whoever has
   * kept the last ones need only parse what has changed. Returns the function that ends it.
   */
  watch(query: LiveQuery, onRows: (rows: readonly string[]) => void, onFailure: (failure: unknown) => void): () => void;
  readonly status: ReplicaStatus;
  onStatus(listener: (status: ReplicaStatus) => void): () => void;
  /** How many changes wait in the replica's own upload queue. */
  countPendingWrites(): Promise<number>;
  /** The next batch of them; null when there is none. */
  nextPendingWrites(): Promise<PendingWrites | null>;
}

export interface ReplicaOptions {
  name: string;
  schema: ReplicaSchema;
  /** Asked whenever the file is opened; a secret can be read without waiting by then. */
  getEncryptionKey: () => string | null;
  /** An unreadable file was replaced by an empty one. Only browsers do this by themselves, see `ReplicaFiles`. */
  onReplaced: (reason: unknown) => void;
}

/** Answers at once; the file is opened with the first call that needs it. To be called once for a file. */
export type OpenReplica = (options: ReplicaOptions) => Replica;

export interface ReplicaFile {
  name: string;
  /** 64 hexadecimal digits; null for a file that isn't encrypted. */
  encryptionKey: string | null;
}

/** Synchronous access to the replica's files. */
export interface ReplicaFiles {
  /** Whether the engine was built with encryption. */
  canEncrypt(): boolean;
  /**
   * Throws when the file can't be read with its key; makes an empty one where there is none. A browser can't open a file
   * without waiting: there this does nothing, and the replica looks when it's opened.
   */
  test(file: ReplicaFile): void;
  remove(file: ReplicaFile): void;
}
