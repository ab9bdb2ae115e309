import { router } from 'expo-router';
import { memo } from 'react';
import { StyleSheet } from 'react-native';

import { urlFotoMini } from '@/features/work-order/tugas/rute';
import { warnaPrioritasKartu } from '@/features/work-order/warna';
import { bukaNavigasi } from '@/shared/map/google-maps';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';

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
      tanda={<TandaPrioritas baris={baris} />}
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

/** The mark of an emergency, or of high priority. Most work has none. */
function TandaPrioritas({ baris: { tanda, tugas } }: { baris: BarisFokus }) {
  const warna = warnaPrioritasKartu(tugas?.prioritas ?? null, useWarna());
  if (!tanda || !warna) return null;
  return <Lencana label={tanda.label} warna={warna.fg} style={[gaya.tanda, { backgroundColor: warna.bg }]} />;
}

const gaya = StyleSheet.create({ tanda: { alignSelf: 'flex-start', marginBottom: 2, paddingVertical: 0 } });
