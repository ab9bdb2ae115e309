import { router } from 'expo-router';
import { memo } from 'react';

import { urlFotoMini } from '@/features/work-order/tugas/rute';
import { bukaNavigasi } from '@/shared/map/google-maps';

import type { KelasAntrean } from '../antrean/susun';
import { formatJarak, waktuBaris } from '../antrean/teks';
import { LEBAR_FOTO_BARIS } from '../aturan';
import { BarisAntrean, barisSama } from '../bagian/daftar/BarisAntrean';
import { TitikStatus } from '../bagian/daftar/TitikStatus';
import type { BarisFokus } from './tampil';
import { garduWo, infoBaris, judulBarisFokus, lokasiBaris } from './teks';

interface BarisEksekutorProps {
  baris: BarisFokus;
  satuJenis: boolean;
  hariIni: string;
  pertama: boolean;
  terakhir: boolean;
}

/** The classes whose state asks for nothing, and so has no colour. */
const TANPA_WARNA: readonly KelasAntrean[] = ['lainnya', 'dikerjakan'];
const BERPIL: readonly KelasAntrean[] = ['antre', 'temuanOpen'];

/** A task or a draft in the executor's queue. */
export const BarisEksekutor = memo(function BarisEksekutor(props: BarisEksekutorProps) {
  const { baris, satuJenis, hariIni, ...letak } = props;
  const { kelas, tugas, titik } = baris;
  const gardu = garduWo(baris);
  return (
    <BarisAntrean
      {...letak}
      kunci={baris.kunci}
      penanda={<TitikStatus warna={baris.warnaTitik} garis={kelas === 'temuanOpen'} />}
      foto={tugas && urlFotoMini(tugas, LEBAR_FOTO_BARIS)}
      judul={judulBarisFokus(baris, satuJenis)}
      keadaan={baris.draf ? 'Ada draf' : baris.keadaan}
      warnaKeadaan={TANPA_WARNA.includes(kelas) ? null : baris.warna}
      pil={BERPIL.includes(kelas)}
      redup={baris.menunggu && !baris.gagal}
      info={gardu ? gardu.nama : infoBaris(baris)}
      keadaanDiBawah={gardu !== null}
      baris3={gardu ? null : lokasiBaris(baris)}
      waktu={waktuBaris(tugas?.dibuatPada, hariIni)}
      jarak={formatJarak(baris.jarakM)}
      aksi={baris.aksi}
      onAksi={() => router.push(baris.rute)}
      onDetail={tugas ? () => router.push(baris.ruteDetail) : undefined}
      onRute={titik ? () => bukaNavigasi(titik.lat, titik.lng) : undefined}
    />
  );
}, barisSama);
