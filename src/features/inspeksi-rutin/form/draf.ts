import { wholeDraft, type DraftShape } from '@/shared/form/draft-data';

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
