import type { BarisInfo, MapMarker } from '@/components/map/jenis';
import type { BebanBaris } from '@/features/gardu/aturan/beban';
import {
  BELUM_TERUKUR,
  kategoriKalkulasiGardu,
  SATU_FASA,
  warnaKategori,
  type KategoriKalkulasi,
} from '@/features/gardu/aturan/kategori';
import type { GarduEviden, LocalGardu } from '@/features/gardu/rekaman';
import { fmtTetap } from '@/shared/util/angka';
import { ingatDengan } from '@/shared/util/ingat';
import { gabungTeks, toProperCase } from '@/shared/util/teks';

import { idMarker } from '../../id-marker';
import { bolehBuatLaporan } from '../../menu/laporan-baru';
import { WARNA_AKSI } from '../../warna';
import { fotoGardu } from './foto-gardu';
import { AKSI_GARDU, PEKERJAAN_GARDU } from './opsi';

/** A substation with the classes of its peak load, by which its layer is filtered. */
export interface GarduPeta extends LocalGardu {
  kategoriBeban: KategoriKalkulasi['beban'];
  kategoriTegangan: KategoriKalkulasi['tegangan'];
  kategoriUnbalance: KategoriKalkulasi['unbalance'];
}

export const denganEviden = ingatDengan((gardu: LocalGardu, eviden: readonly GarduEviden[] | undefined): LocalGardu =>
  eviden ? Object.assign({}, gardu, { eviden }) : gardu,
);

export const denganKategori = ingatDengan((gardu: LocalGardu, puncak: BebanBaris | undefined): GarduPeta => {
  const { beban, tegangan, unbalance } = kategoriKalkulasiGardu(puncak, gardu);
  // A copy by spreading would take ten times as long, and the register has thousands of rows.
  return Object.assign({}, gardu, { kategoriBeban: beban, kategoriTegangan: tegangan, kategoriUnbalance: unbalance });
});

const kva = (nilai: number | null) => (nilai === null ? '-' : nilai >= 100 ? nilai.toFixed(0) : fmtTetap(nilai));

/** A class that has no name of its own on the map shows as a dash. */
const namaKelas = (kode: string) => (kode === BELUM_TERUKUR ? '—' : toProperCase(kode));

function barisBeban(gardu: GarduPeta, { sKva, pctLoad, pctUnbalance, vFN }: BebanBaris): BarisInfo[] {
  const { kategoriBeban, kategoriTegangan, kategoriUnbalance } = gardu;
  const berunbalance = pctUnbalance !== null && kategoriUnbalance !== SATU_FASA;
  return [
    {
      label: 'Beban',
      value: `${kva(sKva)} kVA${pctLoad === null ? '' : ` (${pctLoad.toFixed(0)}%)`}`,
      color: warnaKategori(kategoriBeban),
    },
    ...(vFN === null
      ? []
      : [
          {
            label: 'Tegangan',
            value: `${vFN.toFixed(0)} V · ${namaKelas(kategoriTegangan)}`,
            color: warnaKategori(kategoriTegangan),
          },
        ]),
    ...(berunbalance
      ? [
          {
            label: 'Unbalance',
            value: `${pctUnbalance.toFixed(0)}% · ${namaKelas(kategoriUnbalance)}`,
            color: warnaKategori(kategoriUnbalance),
          },
        ]
      : []),
  ];
}

function infoGardu(gardu: GarduPeta, puncak: BebanBaris | undefined): BarisInfo[] {
  const { up3, ulp, penyulang, zona, segmen, kapasitas, jenis, merk, fasa, tahun } = gardu;
  const isi: [string, string | number | null][] = [
    [
      'Wilayah',
      gabungTeks(
        ' · ',
        [up3, ulp, penyulang, zona].map((satu) => satu?.trim()),
      ),
    ],
    ['Segmen', segmen],
    ['Kapasitas', kapasitas === null ? null : `${kapasitas} kVA`],
    ['Jenis', jenis],
    ['Merk', merk],
    ['Fasa', fasa],
    ['Tahun', tahun],
  ];
  const terisi = isi.filter(([, value]) => value !== null && value !== '').map(([label, value]) => ({ label, value }));
  return puncak ? [...terisi, ...barisBeban(gardu, puncak)] : terisi;
}

const BEKERJA = { label: 'Lakukan Pekerjaan', kind: AKSI_GARDU, color: WARNA_AKSI.pekerjaan };

/** Whether a role may start one of the reports that a substation's popup offers. */
export const bolehKerjaDiGardu = (role: string | null): boolean =>
  PEKERJAAN_GARDU.some((jenis) => bolehBuatLaporan(role, jenis));

export const markerGardu = ingatDengan(
  (gardu: GarduPeta, puncak: BebanBaris | undefined, bolehKerja: boolean): MapMarker => {
    const info = infoGardu(gardu, puncak);
    const foto = fotoGardu(gardu);
    return {
      id: idMarker('gardu', gardu.id),
      kind: 'gardu',
      // Only those with a usable position come here.
      latitude: gardu.latitude!,
      longitude: gardu.longitude!,
      color: warnaKategori(gardu.kategoriBeban),
      title: gardu.kodeGardu,
      subtitle: gardu.alamat,
      meta: gabungTeks(' · ', ['GARDU', gardu.statusGardu]),
      info: info.length > 0 ? info : null,
      photoUrl: foto?.url,
      photoBadge: foto?.jenis.toUpperCase(),
      secondaryAction: bolehKerja ? BEKERJA : null,
    };
  },
);
