import { useMemo } from 'react';

import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';
import { useRuteMulai } from '@/features/work-order/data/laporan-menunggu';
import { fotoPopupWo } from '@/features/work-order/tugas/rute';
import { useAuth } from '@/shared/auth/store';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { useLayarFokusAman } from '@/shared/network/polling';
import type { Alamat } from '@/shared/ui/alamat';
import { useTerakhirTerlihat } from '@/shared/ui/istirahat';

import { LAYER_WORK_ORDER } from './opsi';
import { useSaringan, type MasukanPekerjaan } from './use-layer';
import { markerWorkOrder, woBerjalan } from './work-order';

/** The work orders that are under way: the user's own, or those of the units that they lead. */
export function useLayerWorkOrder(masukan: MasukanPekerjaan) {
  // Without a session at the server the box still has what was saved on the phone.
  const diDepan = useLayarFokusAman();
  const role = useAuth(({ user }) => user?.role ?? null);
  const isNyala = masukan.aktif.has(LAYER_WORK_ORDER);
  const kotak = useKotakTugasSaya({ pemantau: true, enabled: isNyala && diDepan });
  const terlihat = useTerakhirTerlihat(kotak.items, diDepan);
  const semua = useMemo(() => woBerjalan(terlihat), [terlihat]);
  const ruteMulai = useRuteMulai(role);
  const saring = useSaringan(masukan, LAYER_WORK_ORDER);
  const lolos = useMemo(() => saring(semua), [saring, semua]);
  const markers = useMemo(
    () => markerWorkOrder(lolos, { foto: fotoPopupWo, bisaMulai: (item) => ruteMulai(item) !== null }),
    [lolos, ruteMulai],
  );
  // A finding shows as its work order. Where a filter has taken that away, the finding is all that is left to see.
  const menggantikanTemuan = useMemo(
    () => semua.filter((item) => lolos.includes(item) || !koordinatTerpakai(item.latitude, item.longitude)),
    [semua, lolos],
  );
  const layer = useMemo(
    () => ({ semua, lolos, markers, menggantikanTemuan, terjawab: isNyala }),
    [semua, lolos, markers, menggantikanTemuan, isNyala],
  );
  const ruteMulaiWo = (id: string): Alamat | null => {
    const item = semua.find((satu) => satu.id === id);
    return item ? ruteMulai(item) : null;
  };
  return { layer, ruteMulaiWo };
}
