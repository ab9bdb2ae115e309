import { LIST_SUFFIX } from './write-cache';

interface Question {
  kind: string;
  resourceId: string;
  /** Epoch milliseconds. */
  since: string;
  /** Any of them will do. One that is null is never found. */
  texts: readonly string[];
  /** Whether the row of the record's list would name it too. */
  inList: string;
  /** What screens show in place of the record's own field for it. Null where that is the record's. */
  shown: string;
}

/**
 * SQL condition for a record that was read after a time and names none of some texts, such as the address of a photo. All
 * that it is asked with are SQL expressions. A record that nobody has read since lacks nothing.
 */
export const recordLacks = ({ kind, resourceId, since, texts, inList, shown }: Question) => `EXISTS (
  SELECT 1 FROM offline_downloads AS copy
  WHERE copy.id IN (${kind} || ':' || ${resourceId}, IIF(${inList}, ${kind} || '${LIST_SUFFIX}:' || ${resourceId}, NULL))
    AND copy.read_at > ${since} AND ${texts.map((text) => `COALESCE(INSTR(COALESCE(${shown}, copy.data), ${text}), 0) = 0`).join(' AND ')})`;
