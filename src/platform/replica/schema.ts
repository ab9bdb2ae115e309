import type * as Library from '@powersync/common';

import type { ReplicaSchema } from './types';

const mapValues = <From, To>(record: Readonly<Record<string, From>>, change: (value: From) => To) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]));

/** Our declaration in the client library's own classes, which each platform loads its own way. */
export function toLibrarySchema({ Schema, Table, column }: typeof Library, schema: ReplicaSchema): Library.Schema {
  const tables = mapValues(schema, ({ columns, indexes = {} }) => {
    const lists = mapValues(indexes, (names) => [...names]);
    return new Table(
      mapValues(columns, (type) => column[type]),
      { indexes: lists },
    );
  });
  return new Schema(tables);
}
