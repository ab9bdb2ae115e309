import { isSQLCipher, open } from '@op-engineering/op-sqlite';
import * as library from '@powersync/react-native';
import { NativeModules } from 'react-native';

import { createOpener } from './client';
import { toLibrarySchema } from './schema';
import type { ReplicaFile, ReplicaFiles } from './types';

/** As the client library asks for it. */
interface FolderHelper {
  resolveDefaultDatabaseLocation(name: string): string | null;
}

/** In this form it's the key itself. As a password it would be stretched for half a second, by each connection anew. */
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

export const openReplica = createOpener(async ({ name, encryptionKey, schema }) => {
  const client = new library.PowerSyncDatabase({
    schema: toLibrarySchema(library, schema),
    database: { dbFilename: name, ...(encryptionKey && { sqliteOptions: { encryptionKey: rawKey(encryptionKey) } }) },
    // What goes wrong is in its status.
    logger: { log: () => {} },
  });
  await client.waitForReady();
  return client;
});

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
