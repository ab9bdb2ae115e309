import { useMemo } from 'react';

import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { bungkus, type Dibungkus, type Laporan } from '@/shared/laporan/rekaman';
import { tawaranLaporan, type AturanTawaran, type Tawaran } from '@/shared/laporan/tawaran';
import { useOfflineFirst, type OfflineFirst } from '@/shared/laporan/use-offline-first';
import type { ModulKerja } from '@/shared/schemas/modul';

/** A report with whatever children its module has beside it. */
export interface RekamanLaporan {
  laporan: Laporan;
}

export interface Detail<Data extends RekamanLaporan = RekamanLaporan> extends OfflineFirst<Data> {
  modul: ModulKerja;
  /** What the signed-in user may do with the report as it is shown. */
  tawaran: Tawaran;
  /** The server has the report, so that it can be shared and its executor corrected. */
  diServer: boolean;
}

const TANPA_TAWARAN: Tawaran = { bilah: [], menu: [] };
/** For a report that the server has refused to create. No edit or submission of it could arrive. */
const HANYA_HAPUS: Tawaran = { bilah: [], menu: ['hapus'] };
/** What is offered for a refused report whose form the phone has kept. */
const PERBAIKI: Tawaran = { bilah: [], menu: ['edit-draf', 'hapus'] };

type Terbaca<Rekaman> = Pick<
  HasilBaca<Rekaman>,
  'data' | 'belumDiServer' | 'bisaJadiDraf' | 'sudahTiada' | 'adaYangDitolak'
>;

interface Penilai {
  modul: ModulKerja;
  user: SessionUser | null;
  aturan?: AturanTawaran;
}

/** What a user may do with a report, from what was read of it. */
export function tawaranTerbaca<Rekaman extends Laporan | RekamanLaporan>(
  { data, belumDiServer, bisaJadiDraf, sudahTiada, adaYangDitolak }: Terbaca<Rekaman>,
  { modul, user, aturan = tawaranLaporan }: Penilai,
): Tawaran {
  if (!data || !user || sudahTiada) return TANPA_TAWARAN;
  if (belumDiServer && adaYangDitolak) return bisaJadiDraf ? PERBAIKI : HANYA_HAPUS;
  return aturan(modul, (bungkus(data) as RekamanLaporan).laporan, user);
}

/** Reads a report for its screen, with what the user may do about it. */
export function useDetailLaporan<Rekaman extends Laporan | RekamanLaporan>(
  { modul, get }: BacaanSatu<Rekaman, ModulKerja>,
  id: string,
  aturan?: AturanTawaran,
): Detail<Dibungkus<Rekaman> & RekamanLaporan> {
  const user = useAuth((state) => state.user);
  const terbaca = useOfflineFirst({ kind: modul, resourceId: id, httpFetch: () => get(id) });
  const rekaman = terbaca.data;
  const data = useMemo(() => rekaman && (bungkus(rekaman) as Dibungkus<Rekaman> & RekamanLaporan), [rekaman]);
  const tawaran = tawaranTerbaca(terbaca, { modul, user, aturan });
  const diServer = !!data && !terbaca.belumDiServer && !terbaca.sudahTiada && terbaca.source !== 'pending';
  return { ...terbaca, data, modul, tawaran, diServer };
}
