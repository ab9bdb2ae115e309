import { open } from '@op-engineering/op-sqlite';

import { files } from '../files';
import { createDatabase } from './connection';
import type { OpenDatabase } from './types';

const FOLDER = `${files.documents.replace('file://', '')}SQLite`;

const openIn =
  (folder: { location?: string }): OpenDatabase =>
  (name) =>
    createDatabase(() => {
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
export const openAndroidDatabase = openIn({});
