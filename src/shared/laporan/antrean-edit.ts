import type { LaporanType } from '@/shared/foto-queue/jenis';
import { getFotoAntrean, getSemuaFotoAntrean, type FotoAntrean } from '@/shared/foto-queue/queue/hitung';

// A notice may open the form of a report that is open already. What one of the two adds, the other doesn't show, and its save
// must not take that for a photo that its user has taken out.

/** The queued photos that were there when a form was filled, by the record that it was filled from. */
const saatDibuka = new WeakMap<object, ReadonlySet<string>>();

interface Edit {
  /** The record that the form is filled from. */
  asli: object;
  jenis: LaporanType;
  id: string;
}

/** The report's queued photos, for the form of an edit. */
export async function antreanUntukForm({ asli, jenis, id }: Edit): Promise<FotoAntrean[]> {
  const antrean = await getFotoAntrean(jenis, id);
  saatDibuka.set(asli, new Set(antrean.map((foto) => foto.id)));
  return antrean;
}

export interface AntreanEdit {
  /** Those that the form has known, and the hidden ones. */
  antrean: readonly FotoAntrean[];
  /** Those that have come since, from another form of the same report. */
  susulan: readonly FotoAntrean[];
}

/** The same for the save of that form. */
export async function antreanUntukSimpan({ asli, jenis, id }: Edit): Promise<AntreanEdit> {
  const dikenal = saatDibuka.get(asli);
  const semua = await getSemuaFotoAntrean(jenis, id);
  const susulan = semua.filter((foto) => dikenal && !foto.tersembunyi && !dikenal.has(foto.id));
  return { antrean: semua.filter((foto) => !susulan.includes(foto)), susulan };
}
