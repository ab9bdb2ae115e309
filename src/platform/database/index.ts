import { open } from '@op-engineering/op-sqlite';

import { files } from '../files';
import { createDatabase } from './connection';
import type { OpenDatabase } from './types';

const FOLDER = `${files.documents.replace('file://', '')}SQLite`;

export const openDatabase: OpenDatabase = (name) =>
  createDatabase(() => {
    const db = open({ name, location: FOLDER });
    return {
      async execute(sql, params) {
        const { rows, rowsAffected, insertId = 0 } = await db.execute(sql, [...params]);
        return { rows, changes: rowsAffected, insertId };
      },
      close: () => db.closeAsync(),
    };
  });
