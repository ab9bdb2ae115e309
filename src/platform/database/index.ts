import { open } from '@op-engineering/op-sqlite';

import { files } from '../files';
import { createMendableDatabase } from './mending';
import type { Database, OpenDatabase } from './types';

const FOLDER = `${files.documents.replace('file://', '')}SQLite`;

const openIn =
  (folder: { location?: string }): OpenDatabase =>
  (database, mending) =>
    createMendableDatabase(database, mending, (name) => {
      const db = open({ name, ...folder });
      return {
        async execute(sql, params) {
          const { rows, rowsAffected, insertId = 0 } = await db.execute(sql, [...params]);
          return { rows, changes: rowsAffected, insertId };
        },
        close: () => db.closeAsync(),
      };
    });

export const openDatabase = openIn({ location: FOLDER });

/** Opens a file where Android's own classes, and so most libraries, have theirs. */
export const openAndroidDatabase: (name: string) => Database = openIn({});
