import { objectAnswer } from '@/shared/api/http';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksLonggar } from '@/shared/util/nilai';

// The server may send a day with a time behind it.
const hari = (nilai: unknown) => sebagaiTeks(nilai).slice(0, 10);

/** Work that a team is to do from one day to another, both included. */
export type RencanaKerja = NonNullable<ReturnType<typeof bacaRencana>>;
function bacaRencana(isi: PlainObject) {
  const id = sebagaiTeks(isi.id);
  const tanggalMulai = hari(isi.tanggalMulai);
  if (id === '' || tanggalMulai === '') return null;
  return {
    id,
    kode: sebagaiTeks(isi.kode),
    pekerjaan: sebagaiTeks(isi.pekerjaan),
    tim: sebagaiTeks(isi.tim),
    tanggalMulai,
    tanggalSelesai: hari(isi.tanggalSelesai) || tanggalMulai,
    up3: teksLonggar(isi.up3),
    up3Key: teksLonggar(isi.up3Key),
    ulp: teksLonggar(isi.ulp),
    ulpKey: teksLonggar(isi.ulpKey),
    penyulang: sebagaiTeks(isi.penyulang),
    zona: sebagaiTeks(isi.zona),
    segmen: sebagaiTeks(isi.segmen),
    task: sebagaiTeks(isi.task),
    statusPadam: sebagaiTeks(isi.statusPadam) || 'TANPA_PADAM',
    keterangan: sebagaiTeks(isi.keterangan),
    createdByName: sebagaiTeks(isi.createdByName),
  };
}

function bacaUnit(isi: PlainObject) {
  const key = sebagaiTeks(isi.key);
  return key === '' ? null : { key, label: sebagaiTeks(isi.label) || key, up3Key: sebagaiTeks(isi.up3Key) };
}

export type JendelaRencana = ReturnType<typeof bacaJendela>;
export function bacaJendela(jawaban: unknown) {
  const { rencana, wilayah, pilihan } = objectAnswer(jawaban);
  const { up3, ulp } = objekAtauKosong(wilayah);
  const { pekerjaan, tim } = objekAtauKosong(pilihan);
  return {
    rencana: daftarDari(rencana, bacaRencana),
    /** Where the user may plan. */
    wilayah: { up3: daftarDari(up3, bacaUnit), ulp: daftarDari(ulp, bacaUnit) },
    pilihan: { pekerjaan: daftarTeks(pekerjaan), tim: daftarTeks(tim) },
  };
}
