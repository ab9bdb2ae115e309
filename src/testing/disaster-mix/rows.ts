// The work items of reports, of which the phone's officers and their colleagues change single ones.
import type { StandIn } from '../../../server';

type WorkItem = Record<string, unknown>;

/** The colleague who corrects reports. */
export const ADMINISTRATOR = 'adi';
/** How the name of a colleague's work item begins. Nobody else changes those. */
export const COLLEAGUES_ROW = 'rekan ';
/** What the phone's officers change in the random days. Its amount is the number in the report's note. */
export const OFFICERS_ROW = 'petugas';

const colleaguesRows = (items: readonly WorkItem[] = []) =>
  items
    .filter(({ item }) => String(item).startsWith(COLLEAGUES_ROW))
    .map(({ item, jumlah }) => `${String(item)}: ${String(jumlah)}`)
    .sort();

/** The reports that have other rows of colleagues than these have saved there last. */
export function withWrongRows({ ledger, state }: StandIn) {
  const saved = new Map<string, string[]>();
  for (const { resourceId, username, payload } of ledger.applied) {
    const { children } = (payload ?? {}) as { children?: { items?: WorkItem[] } };
    if (username === ADMINISTRATOR && children?.items) saved.set(resourceId, colleaguesRows(children.items));
  }
  const reports = [...state.laporan['pemeliharaan-gardu'].values(), ...state.laporan['pemeliharaan-jtmr'].values()];
  return reports.flatMap(({ id, items }) => {
    const [expected, atServer] = [saved.get(id) ?? [], colleaguesRows(items)];
    return expected.join() === atServer.join() ? [] : { id, expected, atServer };
  });
}
