import { kunciUnit } from '../../accounts/lingkup';
import { createHook } from '../../core/hook';
import { type Seed, type State } from '../../core/state';
import { iso } from '../../demo/waktu';
import { type Petugas, tambahLangkah } from '../laporan/riwayat';
import { nomorLaporan } from '../laporan/tulis';
import { type Pengukuran, tingkatTerburuk } from './pengukuran';
import { type InspeksiAsal, type Temuan } from './temuan';

/** What a finding is made from. Further fields, such as feeder, substation or photos, are kept as they are. */
export type IsiTemuan = Pick<
  Temuan,
  'id' | 'klasifikasi' | 'objek' | 'up3' | 'ulp' | 'tanggalTemuan' | 'items' | 'pengukuran'
> & {
  /** The patrol or inspection that it comes from, as its own record: its author becomes `petugas`. */
  inspeksi?: Omit<InspeksiAsal, 'petugas'> & { createdByName: string | null };
  inspeksiHasilId?: string;
  [isi: string]: unknown;
};

export interface Pencatat {
  oleh: Petugas;
  saat: number;
  /** When a phone's user did it, whose change may arrive later. */
  dicatat?: number;
}

/** A new finding with its history. Its code is given when it is added to the others. */
export function temuanBaru(
  { inspeksi, pengukuran, ...isi }: IsiTemuan,
  { oleh, saat, dicatat = saat }: Pencatat,
): Temuan {
  const temuan: Temuan = {
    idLaporan: '',
    status: 'OPEN',
    up3Key: kunciUnit(isi.up3 ?? ''),
    ulpKey: kunciUnit(isi.ulp ?? ''),
    subUlp: null,
    penyulang: null,
    zona: null,
    segmen: null,
    latitude: null,
    longitude: null,
    deskripsi: null,
    fotoUrls: [],
    fotoEvidenUrls: [],
    delegatedToRole: null,
    inspeksiHasilId: null,
    ...isi,
    ...(pengukuran?.length && hasilUkur(pengukuran)),
    inspeksiAsal: inspeksi ? asalDari(inspeksi) : null,
    createdBy: oleh.id,
    createdByName: oleh.name,
    createdByEmail: oleh.email,
    createdAt: iso(dicatat),
    updatedAt: '',
    workflowHistory: [],
  };
  tambahLangkah(temuan, { action: 'create', via: 'mobile-offline' }, { oleh, saat });
  return temuan;
}

/** What a finding takes over from its measurements: the list itself, so that photos which come later show in both. */
export const hasilUkur = (pengukuran: Pengukuran[]) => ({
  tier: 2 as const,
  pengukuran,
  tingkatUkur: tingkatTerburuk(pengukuran.map(({ tingkat }) => tingkat)),
  alatUkur: pengukuran.map(({ alat }) => alat),
});

const asalDari = ({ id, idLaporan, tier, tanggalInspeksi, createdByName }: NonNullable<IsiTemuan['inspeksi']>) => ({
  id,
  idLaporan,
  tier,
  tanggalInspeksi,
  petugas: createdByName,
});

/** Makes a finding with its code and history, and adds it to the others. It checks nothing. */
export function catatTemuan(state: State, isi: IsiTemuan, pencatat: Pencatat): Temuan {
  const temuan = temuanBaru(isi, pencatat);
  temuan.idLaporan = kodeTemuan(temuan.ulp, ++state.nomorTemuan);
  state.temuan.set(temuan.id, temuan);
  return temuan;
}

export const kodeTemuan = (ulp: string | null, nomor: number) => nomorLaporan({ kode: 'TMN' }, ulp, nomor);

/**
 * The findings of another feature's demo rows, made with `temuanBaru`. They follow the inspectors' own ones, and get
 * their codes there. The rows that they are made from must not read `state.temuan` while they are made themselves.
 */
export const temuanDemo = createHook<(seed: Seed) => Temuan[]>();
