import * as v from 'valibot';

import { checkRole } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { Refusal } from '../../core/reply';
import { route } from '../../core/router';
import { fotoLaporan } from '../laporan/foto';
import { bukaLaporan, type Pemanggil } from '../laporan/hak';
import { type JenisBagikan, jenisBagikan } from './jenis';
import { teksBagikan } from './teks';

export const bagikan: Feature = [
  route('GET /api/bagikan-wa', { query: v.object({ jenis: v.string(), id: v.string() }) }, ({ query, ...call }) => {
    try {
      const { teks, foto } = bahanBagikan(call, query);
      return { teks, foto: foto.map(({ url, label }) => ({ url, label })) };
    } catch (failure) {
      // A record that the user may not read is answered like one that does not exist.
      throw failure instanceof Refusal && failure.status === 403 ? new Refusal(404, 'Data tidak ditemukan') : failure;
    }
  }),
];

function bahanBagikan(
  call: Pemanggil,
  { jenis, id }: { jenis: string; id: string },
): ReturnType<JenisBagikan['bahan']> {
  const milikFitur = jenisBagikan.all(call).find((satu) => satu.jenis === jenis);
  if (milikFitur) {
    checkRole(call.user, milikFitur.pembaca);
    return milikFitur.bahan(call, id);
  }
  if (!jenis.startsWith('laporan_')) throw new Refusal(400, `Jenis tidak dikenal: ${jenis}`);
  const { keluarga, laporan } = bukaLaporan(call, { keluarga: jenis.replace('laporan_', ''), id });
  return { teks: teksBagikan(`Laporan ${keluarga.label}`, laporan), foto: fotoLaporan(keluarga, laporan) };
}
