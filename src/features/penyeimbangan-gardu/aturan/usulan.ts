import { normalkanWaktu } from '@/features/gardu/aturan/beban';
import { nilaiDari, type NilaiSisi } from '@/features/pengukuran-gardu/aturan/fase';
import { urutkanJurusan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { MAX_JURUSAN, MIN_JURUSAN } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { gabungTeks } from '@/shared/util/teks';
import { tulisTanggal } from '@/shared/util/wita';

/** The readings before the work, taken from the substation's last measurement per direction. */
export interface UsulanSeimbang {
  /** When that was: "5 Agu 2024 · Siang". */
  label: string;
  jurusan: NilaiSisi[];
}

/** Null unless the measurement has enough directions. No schema has checked it. */
export function usulanDariPengukuran(laporan: unknown): UsulanSeimbang | null {
  if (!isPlainObject(laporan) || laporan.mode !== 'JURUSAN' || !Array.isArray(laporan.jurusan)) return null;
  const jurusan = urutkanJurusan(laporan.jurusan.filter(isPlainObject)).slice(0, MAX_JURUSAN);
  if (jurusan.length < MIN_JURUSAN) return null;
  const { tanggal, data } = laporan;
  const waktu = normalkanWaktu((isPlainObject(data) ? data.waktu : null) ?? laporan.waktu);
  return {
    label: gabungTeks(' · ', [typeof tanggal === 'string' && (tulisTanggal(tanggal) ?? tanggal), waktu]),
    jurusan: jurusan.map((baris: PlainObject) => nilaiDari(baris)),
  };
}
