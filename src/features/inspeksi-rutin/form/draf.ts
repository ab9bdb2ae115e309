import { wholeDraft, type DraftShape } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';

import type { IsianHasil } from './isian';
import type { Sasaran } from './sasaran';
import { titikSesudah, type KeadaanTitik } from './titik';

/** An unfinished result belongs to its session. */
export const judulDraf = ({ jenis, sesiId }: Pick<Sasaran, 'jenis' | 'sesiId'>): string => `${jenis} ${sesiId}`;

/** The phone may be somewhere else when the form is opened again. */
const tanpaPosisi = (titik: KeadaanTitik) =>
  titikSesudah(titikSesudah(titik, { jenis: 'simpan' }), { jenis: 'posisi', posisi: null });

export const drafHasil = (awal: IsianHasil): DraftShape<IsianHasil> =>
  wholeDraft(awal, {
    title: ({ sasaran }) => judulDraf(sasaran),
    lasting: ({ sasaran: _sasaran, ambang: _ambang, titik, ...isian }) => ({ ...isian, titik: tanpaPosisi(titik) }),
  });

/** The corrected result is read anew: its finding may have been taken up since. */
export const EDIT_HASIL: EditShape<IsianHasil> = {
  compared: ({ sasaran, ...isian }) => ({
    ...isian,
    // Which photos it has, and whether they can be taken out.
    tersimpan: sasaran.jenis === 'koreksi' && { eviden: sasaran.eviden, ukur: sasaran.ukur },
  }),
  kept: ({ sasaran: _, ...isian }) => isian,
};
