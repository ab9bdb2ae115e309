import { useMemo, useState } from 'react';

import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';
import { useAuth } from '@/shared/auth/store';
import type { Letak } from '@/shared/geo/koordinat';
import { SABAR_MS } from '@/shared/network/tanpa-jawaban';
import { useSaatTerjaga } from '@/shared/ui/istirahat';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useDitunggu } from '../antrean/use-ditunggu';
import { useTemuanOpenFokus } from '../data/temuan-open';
import { useBolehBacaServer } from '../data/use-sumber-tersimpan';
import { useDrafDanAntreEksekutor } from './data';
import { susunBarisEksekutor } from './susun';

const GALAT_HP = 'Data di HP ini tidak bisa dibaca. Pastikan memori HP tidak penuh, lalu coba lagi.';

/** The executor's whole queue, before any filter. */
export function useAntreanEksekutor(posisi: Letak | null, hariIni: string) {
  const role = useAuth(({ user }) => user?.role ?? null);
  const kotak = useKotakTugasSaya({ pemantau: true });
  const temuanOpen = useTemuanOpenFokus();
  const { draf, antre, siap, gagal, bacaLagi } = useDrafDanAntreEksekutor();
  const { items, pemantau } = kotak;
  // In an offline session no answer comes, though a line that leads nowhere can keep the tries for one going for minutes.
  const bolehBaca = useBolehBacaServer();
  const [sedangMemuat, setSedangMemuat] = useState(false);

  const sumber = useSaatTerjaga({
    siap,
    kotak: items,
    temuanOpen: temuanOpen.data,
    draf,
    antre,
    role,
    pemantau,
    posisi,
    hariIni,
    ditunggu: useDitunggu(),
  });
  // Until the phone's own reports are known, a task might be offered that was reported already.
  const baris = useMemo(() => (sumber.siap ? susunBarisEksekutor(sumber) : []), [sumber]);

  const kotakTerjawab = siap && kotak.diketahui;
  return {
    baris,
    /** The tasks of the task box, without the open findings. */
    tugasKotak: items,
    /** The task box is known, from the server or from the phone. */
    kotakTerjawab,
    /** The task box is known, and so are the open findings, as far as they can be had. */
    terjawab: kotakTerjawab && (temuanOpen.terjawab || !temuanOpen.isFetching),
    galat: gagal ? GALAT_HP : kotak.galat,
    sinkron: kotak.sinkron,
    memuat: (kotak.isLoading && bolehBaca) || (!siap && !gagal) || sedangMemuat,
    muatUlang: useFungsiStabil(async () => {
      setSedangMemuat(true);
      const selesai = Promise.allSettled([kotak.muatUlang(), temuanOpen.muatUlang(), gagal && bacaLagi()]);
      await (bolehBaca ? selesai : dalamBatas(selesai, SABAR_MS));
      setSedangMemuat(false);
    }),
  };
}
