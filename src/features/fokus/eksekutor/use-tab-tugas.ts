import { useMemo, useState } from 'react';

import type { Letak } from '@/shared/geo/koordinat';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  cocokSaringEksekutor,
  hitungSaringEksekutor,
  LABEL_URUT_EKSEKUTOR,
  SARING_EKSEKUTOR,
  urutBerikutnya,
  urutkanJarak,
  urutkanTenggat,
  urutkanWaktu,
  type KunciSaring,
  type ModeUrut,
} from '../antrean/baris';
import { LOKASI_SELALU, idGarduDariKunci, saringLokasi } from '../saring/aturan';
import type { SaringFokus } from '../saring/use-saring-fokus';
import { markerBarisFokus } from './marker';
import type { BarisFokus } from './tampil';

/** Work that was never sent is never hidden. A draft is where its substation is. */
function lokasiSaring({ lokasi, garduId }: SaringFokus) {
  return ({ tugas, menunggu, draf }: BarisFokus) => {
    if (menunggu) return LOKASI_SELALU;
    if (tugas) return lokasi(tugas, { id: tugas.asetGarduId, kode: tugas.kodeGardu }) ?? (draf && LOKASI_SELALU);
    return garduId(idGarduDariKunci(draf?.kunci.lain ?? [])) ?? LOKASI_SELALU;
  };
}

function urutkan(baris: readonly BarisFokus[], mode: ModeUrut): readonly BarisFokus[] {
  switch (mode) {
    case 'prioritas':
      return baris;
    case 'terdekat':
      return urutkanJarak(baris);
    case 'tenggat':
      return urutkanTenggat(baris);
    case 'terbaru':
    case 'terlama':
      return urutkanWaktu(baris, mode);
    default:
      return mode satisfies never;
  }
}

const punyaTitik = (baris: BarisFokus): baris is BarisFokus & { titik: Letak } => baris.titik !== null;

/** The executor's queue as the user wants to see it: narrowed to a part of the network and a chip, in some order. */
export function useTabTugas(semua: readonly BarisFokus[], saring: SaringFokus) {
  const [dipilih, setPilihan] = useState<KunciSaring>('semua');
  const [urutDipilih, setUrut] = useState<ModeUrut>('prioritas');

  const { items: baris, tanpaData } = useMemo(() => saringLokasi(semua, lokasiSaring(saring), saring), [semua, saring]);
  const markers = useMemo(() => baris.filter(punyaTitik).map(markerBarisFokus), [baris]);
  const jumlah = useMemo(() => hitungSaringEksekutor(baris), [baris]);
  // The chip of a class goes with its last row. A new one must not hide everything else again.
  const pilihan = jumlah[dipilih] > 0 ? dipilih : 'semua';
  if (pilihan !== dipilih) setPilihan(pilihan);
  const adaTenggat = pilihan === 'workOrder';
  const urut = urutDipilih === 'tenggat' && !adaTenggat ? 'prioritas' : urutDipilih;
  const daftar = useMemo(
    () =>
      urutkan(
        baris.filter((satu) => cocokSaringEksekutor(satu, pilihan)),
        urut,
      ),
    [baris, pilihan, urut],
  );
  const satuJenis = useMemo(() => new Set(semua.flatMap(({ tugas }) => tugas?.jenisLabel ?? [])).size <= 1, [semua]);

  return {
    baris,
    markers,
    daftar,
    satuJenis,
    tanpaData: tanpaData.length,
    kepala: {
      opsi: useMemo(
        () => SARING_EKSEKUTOR.map(({ kunci, label }) => ({ kunci, label, jumlah: jumlah[kunci] })),
        [jumlah],
      ),
      pilihan,
      onPilih: useFungsiStabil((baru: string) =>
        setPilihan(SARING_EKSEKUTOR.find(({ kunci }) => kunci === baru)?.kunci ?? 'semua'),
      ),
      labelUrut: LABEL_URUT_EKSEKUTOR[urut],
      onUrut: useFungsiStabil(() => setUrut(urutBerikutnya(urut, adaTenggat))),
    },
    /** Which list is shown. */
    kunci: `${pilihan} ${urut}`,
  };
}
