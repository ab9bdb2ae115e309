import { periksaEksekutor } from '@/components/laporan/form/eksekutor';
import { berfoto, TAK_DITUNGGU, type FotoDitunggu } from '@/components/laporan/form/periksa';
import { periksaMaterial } from '@/components/laporan/form/rincian/baris';
import { periksaGardu } from '@/features/gardu/form/isian';
import {
  alasanRentang,
  bacaNilai,
  faseBersatuan,
  faseDiukur,
  type Fase,
} from '@/features/pengukuran-gardu/aturan/fase';
import { alasanJumlahJurusan, alasanSatuJurusan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { tepatSatuFasa } from '@/features/pengukuran-gardu/aturan/snapshot';
import { slotTampil, tempatUkur } from '@/features/pengukuran-gardu/form/slot-foto';

import { JENIS_EVIDEN } from '../aturan/alamat-eviden';
import { fotoFieldLabel, perSisi, SISI_SEIMBANG, semuaSel } from '../aturan/sisi';
import { FIELD_FOTO_FASA, type IsianSeimbang } from './isian';

type AdaFoto = (tempat: string) => boolean;

/** The places of the photos that the form shows. */
export const tempatFotoSeimbang = (isian: IsianSeimbang): string[] => [
  ...slotTampil(FIELD_FOTO_FASA, isian).map(({ tempat }) => tempat),
  ...JENIS_EVIDEN.map(({ group }) => group),
];

/** Unlike a direction, the busbar needs its neutral current, and may have a negative one. */
function alasanInduk(isian: IsianSeimbang, satuFasa: boolean, adaFoto: AdaFoto): string | null {
  const bacaan = perSisi((sisi) => bacaNilai(isian.induk[sisi]));
  const diukur = faseDiukur(satuFasa);
  const wajib = semuaSel(diukur);
  for (const sel of wajib) {
    const nilai = bacaan[sel.sisi][sel.fase];
    if (nilai === null) return `Pengukuran ${fotoFieldLabel(sel)} wajib diisi`;
    if (Number.isNaN(nilai)) return `Pengukuran ${fotoFieldLabel(sel)} harus angka`;
  }

  for (const sel of semuaSel(faseBersatuan('V', diukur))) {
    const volt = bacaan[sel.sisi][sel.fase];
    const alasan = volt !== null && alasanRentang(sel.fase, volt, fotoFieldLabel(sel));
    if (alasan) return `Tegangan ${alasan}`;
  }
  const tanpaFoto = wajib.find((sel) => !adaFoto(tempatUkur(null, sel)));
  return tanpaFoto ? `Foto ${fotoFieldLabel(tanpaFoto)} wajib diisi` : null;
}

function alasanJurusanSeimbangBelumLengkap(isian: IsianSeimbang, satuFasa: boolean, adaFoto: AdaFoto): string | null {
  const alasanJumlah = alasanJumlahJurusan(isian.jurusan.length);
  if (alasanJumlah) return alasanJumlah;
  for (const [ke, jurusan] of isian.jurusan.entries()) {
    for (const sisi of SISI_SEIMBANG) {
      const cek = {
        nilai: bacaNilai(jurusan[sisi]),
        adaFoto: (fase: Fase) => adaFoto(tempatUkur(jurusan.id, { fase, sisi })),
      };
      const awalan = `Jurusan ${ke + 1} (${sisi}): `;
      const alasan = alasanSatuJurusan(cek, satuFasa, awalan);
      if (alasan) return alasan;
    }
  }
  return null;
}

function alasanUkur(isian: IsianSeimbang, adaFoto: AdaFoto): string | null {
  const alasan = isian.modeUkur === 'INDUK' ? alasanInduk : alasanJurusanSeimbangBelumLengkap;
  return alasan(isian, tepatSatuFasa(isian.garduSnapshot), adaFoto);
}

function alasanEviden(adaFoto: AdaFoto): string | null {
  const kosong = JENIS_EVIDEN.find(({ group }) => !adaFoto(group));
  return kosong ? `Foto ${kosong.label} wajib diisi (minimal 1)` : null;
}

const wajibDiisi = (label: string, teks: string) => (teks.trim() ? null : `${label} wajib diisi`);

/** The first reason why the report can't be sent, or null. */
export function alasanSeimbang(
  isian: IsianSeimbang,
  { role, edit, ditunggu = TAK_DITUNGGU }: { role?: string; edit: boolean; ditunggu?: FotoDitunggu },
): string | null {
  const adaFoto = (tempat: string) => berfoto(isian, tempat) || ditunggu.has(tempat);
  return (
    wajibDiisi('Tanggal', isian.tanggal) ??
    (edit ? null : periksaEksekutor(role, isian)) ??
    periksaGardu(isian) ??
    wajibDiisi('UP3', isian.up3) ??
    wajibDiisi('ULP', isian.ulp) ??
    alasanUkur(isian, adaFoto) ??
    alasanEviden(adaFoto) ??
    periksaMaterial(isian.materials)
  );
}
