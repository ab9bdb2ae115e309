import { wholeDraft, type DraftShape } from '@/shared/form/draft-data';
import type { EditShape } from '@/shared/form/edit-start';

import { useSesiInspeksi } from '../data/sesi';
import { tierSesi } from '../rekaman';
import { fotoDariTempatLain, type IsianHasil } from './isian';
import type { Sasaran } from './sasaran';
import { titikSesudah, type KeadaanTitik } from './titik';

/** An unfinished result belongs to its session. */
export const judulDraf = ({ jenis, sesiId }: Pick<Sasaran, 'jenis' | 'sesiId'>): string => `${jenis} ${sesiId}`;

/** That of one which its officer has knowingly left out at the session's end. Only that session offers it, should it go on. */
export const judulDitinggal = (milik: Pick<Sasaran, 'jenis' | 'sesiId'>): string => `${judulDraf(milik)} ditinggal`;

/** Whether an unfinished result belongs to this session, be it left out at an earlier end or not. */
export const drafMilik = (milik: Pick<Sasaran, 'jenis' | 'sesiId'>) => (judul: string) =>
  judul === judulDraf(milik) || judul === judulDitinggal(milik);

/**
 * Whether an unfinished result is offered here: it belongs to this session, or to one that has ended before its officer came back,
 * such as by a leader. Nobody opens the form for that one any more.
 */
export const drafCocok = (sasaran: Sasaran) => (judul: string) => {
  if (drafMilik(sasaran)(judul)) return true;
  const { jenis, tier, ulp } = sasaran;
  if (jenis !== 'baru') return false;
  const { riwayat } = useSesiInspeksi.getState();
  const berakhir = riwayat.filter(
    (sesi) => sesi.status !== 'DIBATALKAN' && tierSesi(sesi) === tier && sesi.ulp === ulp,
  );
  return berakhir.some(({ id: sesiId }) => judul === judulDraf({ jenis, sesiId }));
};

/** The phone may be somewhere else when the form is opened again. Only a position that was asked for stays. */
function titikTetap(isian: Pick<IsianHasil, 'sasaran' | 'titik' | 'photos'>): KeadaanTitik {
  const diam = titikSesudah(isian.titik, { jenis: 'simpan' });
  return titikSesudah(diam, { jenis: 'posisi', posisi: null, hanyaDiminta: fotoDariTempatLain(isian) });
}

export const drafHasil = (awal: IsianHasil): DraftShape<IsianHasil> =>
  wholeDraft(awal, {
    title: ({ sasaran }) => judulDraf(sasaran),
    lasting: ({ sasaran, ambang: _ambang, ...isian }) => ({ ...isian, titik: titikTetap({ ...isian, sasaran }) }),
  });

/** The corrected result is read anew: its finding may have been taken up since. */
export const EDIT_HASIL: EditShape<IsianHasil> = {
  compared: ({ sasaran, ...isian }) => ({
    ...isian,
    // Which photos it has, and whether they can be taken out.
    tersimpan: sasaran.jenis === 'koreksi' && { eviden: sasaran.eviden, ukur: sasaran.ukur },
  }),
  kept: ({ sasaran, ...isian }) => ({ ...isian, titik: titikTetap({ ...isian, sasaran }) }),
};
