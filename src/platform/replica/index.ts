import { isSQLCipher, open } from '@op-engineering/op-sqlite';
import * as library from '@powersync/react-native';
import { NativeModules } from 'react-native';

import { createReplica } from './client';
import { toLibrarySchema } from './schema';
import type { OpenReplica, ReplicaFile, ReplicaFiles } from './types';

/** The helper in the shape that the client library expects. */
interface FolderHelper {
  resolveDefaultDatabaseLocation(name: string): string | null;
}

/** In this form it's the key itself. As a password it would be stretched, at each start and by each connection anew. */
const rawKey = (digits: string) => `x'${digits}'`;

function openFile({ name, encryptionKey }: ReplicaFile) {
  const helper = NativeModules.NativePowerSyncHelper as FolderHelper | undefined;
  const location = helper?.resolveDefaultDatabaseLocation(name);
  return open({
    name,
    ...(location && { location }),
    ...(encryptionKey && { encryptionKey: rawKey(encryptionKey) }),
  });
}

export const replicaFiles: ReplicaFiles = {
  canEncrypt: isSQLCipher,
  test(file) {
    const db = openFile(file);
    try {
      db.executeSync('SELECT count(*) FROM sqlite_master');
    } finally {
      db.close();
    }
  },
  remove: (file) => openFile(file).delete(),
};

export const openReplica: OpenReplica = ({ name, schema, getEncryptionKey }) =>
  createReplica(async () => {
    const key = getEncryptionKey();
    // The client leaves connections open to a file that it can't read, and somebody may try again and again.
    replicaFiles.test({ name, encryptionKey: key });
    const client = new library.PowerSyncDatabase({
      schema: toLibrarySchema(library, schema),
      database: { dbFilename: name, ...(key && { sqliteOptions: { encryptionKey: rawKey(key) } }) },
      // The client's log isn't needed, because failures show in its status.
      logger: { log: () => {} },
    });
    await client.waitForReady();
    return client;
  });
