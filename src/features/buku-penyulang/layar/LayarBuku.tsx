import CloudOff from 'lucide-react-native/icons/cloud-off';
import { useEffect, useMemo, useState, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { EmptyState } from '@/components/daftar/EmptyState';
import { PemilihPeriode } from '@/components/daftar/LayarDaftar';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import { TombolSegarkan, type Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { usePeriode, type Periode } from '@/components/daftar/use-periode';
import { HttpError } from '@/shared/api/http';
import { formatRangeLabel, PERIOD_OPTIONS, rentangKustomAwal, type PeriodKey } from '@/shared/dashboard/periode';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { isPlainObject } from '@/shared/util/json';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSekarang } from '@/shared/util/use-sekarang';
import { todayWita } from '@/shared/util/wita';

import { waktuSalinan, type AsalBuku } from '../bagian/Catatan';
import { DaftarAwal } from '../bagian/DaftarAwal';
import { IsiBuku } from '../bagian/IsiBuku';
import { PemilihBuku } from '../bagian/PemilihBuku';
import { useDaftarBuku, useIsiBuku } from '../data';
import {
  cariTerpilih,
  PILIHAN_AWAL,
  pilihPenyulang,
  potongPeriode,
  saringUlp,
  susunUlp,
  teksLingkup,
  zonaHilang,
  type PilihanBuku,
  type PilihanPenyulang,
} from '../pilihan';
import type { BarisDaftarBuku } from '../rekaman';

const TANPA_BARIS: readonly BarisDaftarBuku[] = [];

function labelPeriode(key: PeriodKey, kustom: { from: string; to: string }, sekarang: Date): string {
  if (key === 'CUSTOM') return formatRangeLabel(kustom);
  const label = PERIOD_OPTIONS.find((opsi) => opsi.key === key)?.label ?? '';
  return key === 'TAHUN_INI' ? `${label} · ${sekarang.getFullYear()}` : label;
}

interface LayarBukuProps {
  /** What this user has read last. */
  awal: PilihanBuku | null;
  simpan: (pilihan: PilihanBuku) => void;
}

/** The feeder book: the feeders to choose from, then the book of the chosen one. */
export function LayarBuku({ awal, simpan }: LayarBukuProps) {
  const [pilihan, setPilihan] = useState<PilihanPenyulang>(() => {
    const { penyulang, zona, ulp } = awal ?? PILIHAN_AWAL;
    return { penyulang, zona, ulp };
  });
  const periode = usePeriode(
    { key: awal?.periode ?? 'TAHUN_INI', kustom: awal?.rentang ?? rentangKustomAwal() },
    { label: labelPeriode },
  );
  const { key, kustom } = periode;
  useEffect(
    () => simpan({ ...pilihan, periode: key, rentang: key === 'CUSTOM' ? kustom : null }),
    [simpan, pilihan, key, kustom],
  );

  const { daftar, semua, isi, buku, up3, bisaDiminta } = useBacaan(pilihan, periode);
  const semuaUlp = useMemo(() => susunUlp(semua), [semua]);
  const ulp = semuaUlp.find((satu) => satu.key === pilihan.ulp);
  const tampil = useMemo(() => saringUlp(semua, ulp?.key ?? ''), [semua, ulp]);

  const { penyulang, zona } = pilihan;
  const zonaDaftar = isi.asal === 'server' ? (buku?.penyulang.zonaDaftar ?? []) : [];
  if (zona === awal?.zona && zonaHilang(zona, zonaDaftar)) setPilihan({ ...pilihan, zona: '' });
  // The feeder itself may be gone, or no longer be one of the leader's. Its book is then refused at every opening.
  const ditolak = isi.asal !== 'server' && !isi.berjalan && isi.galat !== null;
  const penyulangHilang = ditolak && daftar.asal === 'server' && semua.length > 0 && !cariTerpilih(semua, penyulang);
  if (penyulang && penyulangHilang) setPilihan({ ...PILIHAN_AWAL, ulp: pilihan.ulp });

  const berjalan = daftar.berjalan || isi.berjalan;
  const segar = useSegarkan(berjalan, () => {
    daftar.refresh();
    isi.refresh();
  });
  const tampak = penyulang ? isi : daftar;
  const asal: AsalBuku = {
    salinanDari: tampak.asal === 'salinan' ? tampak.disimpan : null,
    berjalan: tampak.berjalan,
    galat: tampak.galat,
  };

  const pilihBaris = useFungsiStabil((baris: BarisDaftarBuku) => setPilihan(pilihPenyulang(pilihan, baris)));
  const pilihZona = useFungsiStabil((dipilih: string) => setPilihan({ ...pilihan, zona: dipilih }));

  function badan() {
    if (buku) {
      return (
        <JarakKaca>
          {/* The book of another feeder starts at its top, also when it is there at once. */}
          <IsiBuku
            key={`${up3}|${buku.penyulang.key}`}
            buku={buku}
            asal={asal}
            segar={segar}
            onPilihZona={zona ? undefined : pilihZona}
          />
        </JarakKaca>
      );
    }
    if (!penyulang && daftar.data) {
      return (
        <DaftarAwal
          daftar={tampil}
          lingkup={teksLingkup(ulp)}
          aksesGangguan={daftar.data.aksesGangguan}
          asal={asal}
          segar={segar}
          onPilih={pilihBaris}
        />
      );
    }
    const { memuat, galat } = bisaDiminta ? isi : daftar;
    return <TanpaIsi memuat={memuat} galat={galat} segar={segar} {...(penyulang ? TANPA_BUKU : TANPA_DAFTAR)} />;
  }

  function subjudul(): ReactNode {
    const { salinanDari } = asal;
    if (berjalan) {
      return (
        <Memperbarui teks={salinanDari === null ? 'Memuat…' : `Memperbarui · data per ${waktuSalinan(salinanDari)}`} />
      );
    }
    if (salinanDari !== null) return `Data per ${waktuSalinan(salinanDari)}`;
    if (penyulang) return periode.label;
    return daftar.data && `${fmtAngka(tampil.length)} penyulang`;
  }

  return (
    <LayarKaca
      header={
        <>
          <LayarHeader
            judul="Buku Penyulang"
            subjudul={subjudul()}
            aksi={
              <View style={gaya.aksi}>
                <TombolSegarkan segar={segar} />
                <PemilihPeriode periode={periode} />
              </View>
            }
          />
          <PemilihBuku
            pilihan={pilihan}
            onPilih={setPilihan}
            daftar={semua}
            semuaUlp={semuaUlp}
            ulp={ulp}
            zona={buku?.penyulang.zonaDaftar ?? []}
            namaBuku={buku?.penyulang.nama}
            memuatDaftar={daftar.memuat}
          />
        </>
      }
    >
      <StatusBarTema />
      {badan()}
    </LayarKaca>
  );
}

/** The feeders of a period, and the book of the chosen one. */
function useBacaan(
  { penyulang, zona }: PilihanPenyulang,
  { key, kustom, rentang }: Pick<Periode, 'key' | 'kustom' | 'rentang'>,
) {
  const hari = potongPeriode(rentang, todayWita(useSekarang()));
  const namaPeriode = key === 'CUSTOM' ? `CUSTOM:${kustom.from}:${kustom.to}` : key;
  const daftar = useDaftarBuku(hari, namaPeriode);
  const semua = daftar.data?.penyulang ?? TANPA_BARIS;

  const up3 = penyulang?.up3 || (cariTerpilih(semua, penyulang)?.up3Key ?? '');
  // Without its UP3, a feeder can only be asked for once the list has come.
  const bisaDiminta = penyulang !== null && (up3 !== '' || daftar.data !== null);
  const isi = useIsiBuku(bisaDiminta ? { penyulang: penyulang.key, up3, zona, ...hari } : null, namaPeriode);
  const buku = penyulang && isi.data?.penyulang.key === penyulang.key ? isi.data : null;
  return { daftar, semua, isi, buku, up3, bisaDiminta };
}

/** The spinner of a pull shows until nothing runs any more, be it because the network is gone. */
function useSegarkan(berjalan: boolean, mulai: () => void): Segar {
  const [ditarik, setDitarik] = useState(false);
  const [tadi, setTadi] = useState(berjalan);
  if (tadi !== berjalan) {
    setTadi(berjalan);
    if (!berjalan) setDitarik(false);
  }
  return {
    berjalan: ditarik && berjalan,
    mulai: useFungsiStabil(() => {
      setDitarik(true);
      mulai();
    }),
  };
}

const TANPA_BUKU = {
  judul: 'Buku penyulang belum bisa dimuat',
  kosong: 'Periksa koneksi internet. Belum ada data tersimpan untuk pilihan ini.',
};
const TANPA_DAFTAR = {
  judul: 'Daftar penyulang belum bisa dimuat',
  kosong: 'Periksa koneksi internet. Belum ada daftar tersimpan untuk periode ini.',
};

interface TanpaIsiProps {
  memuat: boolean;
  galat: unknown;
  judul: string;
  /** What is said unless the server gave a reason. */
  kosong: string;
  segar: Segar;
}

function TanpaIsi({ memuat, galat, judul, kosong, segar }: TanpaIsiProps) {
  const jawaban = galat instanceof HttpError ? galat.body : null;
  const sebab = isPlainObject(jawaban) && typeof jawaban.error === 'string' ? jawaban.error : kosong;
  return (
    <JarakKaca>
      {memuat ? (
        <KeadaanMemuat pesan="Memuat buku penyulang…" />
      ) : (
        <EmptyState
          variant="error"
          Icon={CloudOff}
          title={judul}
          subtitle={sebab}
          actionLabel="Coba lagi"
          onAction={() => segar.mulai()}
        />
      )}
    </JarakKaca>
  );
}

function Memperbarui({ teks }: { teks: string }) {
  return (
    <View style={gaya.memperbarui}>
      <ActivityIndicator size={12} />
      <Text variant="keterangan" numberOfLines={1} style={gaya.susut}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  aksi: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginRight: TEPI - spacing.xl },
  memperbarui: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  susut: { flexShrink: 1 },
});
