import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { GulirDetail, Memuat } from '@/components/detail/keadaan';
import { LayarAset } from '@/components/detail/LayarAset';
import { formatPanjang, rangkai } from '@/features/aset-jtm/format';
import { warnaPenyulang } from '@/features/aset-jtm/warna';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { spacing } from '@/shared/ui/token';
import { fmtAngka, persen } from '@/shared/util/angka';

import { statusPemetaan } from '../aturan';
import { KosongPenyulang } from '../bagian/daftar/KosongPenyulang';
import { KartuZona } from '../bagian/detail/KartuZona';
import { PetaPenyulang } from '../bagian/detail/PetaPenyulang';
import { RingkasanJaringanKartu } from '../bagian/detail/RingkasanJaringanKartu';
import { useAsetPenyulang } from '../data';
import { ringkasJaringan, type RingkasanJaringan } from '../jaringan';
import type { PenyulangAset } from '../susunan';
import { WARNA_PEMETAAN } from '../warna';

const LABEL_STATUS = {
  LENGKAP: 'Semua segmen dipetakan',
  SEBAGIAN: 'Sebagian dipetakan',
  BELUM: 'Belum dipetakan',
};

/** One feeder: its network and, zone by zone, its segments in the order in which the network runs. */
export function DetailPenyulangScreen({ id }: { id: string }) {
  const { semua, isLoading, gagal, jtm, warna } = useAsetPenyulang();
  const p = semua.find((satu) => satu.id === id);
  const status = p && statusPemetaan(p);
  const judul = (
    <JudulRekaman
      judul={p && `Penyulang ${p.nama}`}
      sementara="Detail Penyulang"
      status={status && LABEL_STATUS[status]}
      warnaStatus={status && WARNA_PEMETAAN[status]}
      keterangan={p && rangkai([`ULP ${p.ulp}`, p.up3 !== '—' && `UP3 ${p.up3}`])}
    />
  );

  function isi() {
    if (p) return <IsiDetail p={p} jtm={jtm} warna={warnaPenyulang(warna, p.nama)} />;
    if (isLoading) return <Memuat />;
    if (gagal) return <KosongPenyulang gagal />;
    return (
      <View style={gaya.tengah}>
        <KotakPesan
          nada="bahaya"
          judul="Penyulang tidak ditemukan"
          pesan="Penyulang ini tidak ada di wilayah Anda — mungkin namanya sudah diubah di master."
        />
      </View>
    );
  }

  return <LayarAset judul={judul}>{isi()}</LayarAset>;
}

interface IsiDetailProps {
  p: PenyulangAset;
  jtm: ReturnType<typeof useAsetPenyulang>['jtm'];
  /** The feeder's colour on maps. */
  warna: string;
}

function IsiDetail({ p, jtm, warna }: IsiDetailProps) {
  const jaringan = useMemo(() => ringkasJaringan(p), [p]);
  return (
    <GulirDetail>
      <Ringkasan p={p} jaringan={jaringan} />
      <PetaPenyulang p={p} jtm={jtm} warna={warna} />
      <RingkasanJaringanKartu p={p} jaringan={jaringan} />
      {p.zona.map((zona) => (
        <KartuZona key={zona.nama} zona={zona} />
      ))}
    </GulirDetail>
  );
}

function Ringkasan({ p, jaringan: { terjauh } }: { p: PenyulangAset; jaringan: RingkasanJaringan }) {
  const { terpetakan, jumlahSegmen, panjangMeter, jumlahTiang } = p;
  const bilaTerpetakan = (nilai: string) => (terpetakan > 0 ? nilai : '—');
  return (
    <DeretStatistik
      sel={[
        { label: 'Panjang JTM', nilai: bilaTerpetakan(formatPanjang(panjangMeter)) },
        { label: 'Tiang', nilai: bilaTerpetakan(fmtAngka(jumlahTiang)) },
        { label: 'Dipetakan', nilai: persen(terpetakan, jumlahSegmen) ?? '0%' },
        {
          label: 'Ujung terjauh',
          nilai: terjauh ? `${terjauh.batasBawah ? '≥ ' : ''}${formatPanjang(terjauh.meter)}` : '—',
        },
      ]}
    />
  );
}

const gaya = StyleSheet.create({
  tengah: { flex: 1, justifyContent: 'center', padding: spacing.xl },
});
