import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { memo, useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import type { Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import type { ModeDaftar } from '@/shared/dashboard/use-mode';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { KotakTugasSaya } from '../../data/kotak-tugas';
import { bisaDipilihMassal } from '../../massal';
import { kunciItemTugas, type ItemTugas } from '../../tugas/item';
import { jumlahDimensiAktif, kueriCari, type SaringanTugas } from '../../tugas/saringan';
import { KartuTugasDaftar } from '../KartuTugasDaftar';
import { KartuTugasGrid } from '../KartuTugasGrid';
import { RingkasanTl } from '../RingkasanTl';

/** Which tasks are chosen. Its functions keep their identity. */
export interface PilihBanyak {
  /** Null while nobody is choosing. */
  kunci: ReadonlySet<string> | null;
  alih: (kunci: string) => void;
  mulai: (kunci: string) => void;
}

interface DaftarTugasProps {
  kotak: KotakTugasSaya;
  /** All tasks of the group, and those that are listed. */
  tugas: readonly ItemTugas[];
  tampil: readonly ItemTugas[];
  saringan: SaringanTugas;
  kelompok: string;
  onPilihUlp: (ulp: string) => void;
  mode: ModeDaftar;
  hitungJarak: (latitude: number | null, longitude: number | null) => string | null;
  tersimpan: ReadonlySet<string>;
  /** Choosing several tasks, for those who give work out. */
  pilih?: PilihBanyak;
  segar: Segar;
  ruangBawah: number;
}

const gambarKartu = (tugas: ItemTugas) => <KartuTugasGrid tugas={tugas} />;

/** The tasks as cards or tiles, under what an observer has to know about all of them. */
export function DaftarTugas(props: DaftarTugasProps) {
  const { kotak, tampil, saringan, mode, hitungJarak, tersimpan, pilih, segar, ruangBawah } = props;
  const { pemantau } = kotak;
  const seksi = useMemo(() => (tampil.length > 0 ? [{ title: '', data: tampil }] : []), [tampil]);
  const baris = useCallback(
    (tugas: ItemTugas) => {
      const temuanId = tugas.sumber === 'TEMUAN' ? tugas.id : tugas.temuanId;
      return (
        <BarisTugas
          tugas={tugas}
          jarak={hitungJarak(tugas.latitude, tugas.longitude)}
          pemantau={pemantau}
          tersimpanOffline={!!temuanId && tersimpan.has(temuanId)}
          alih={pilih?.alih}
          mulai={pilih?.mulai}
          memilih={!!pilih?.kunci}
          terpilih={pilih?.kunci?.has(kunciItemTugas(tugas)) ?? false}
        />
      );
    },
    [hitungJarak, pemantau, tersimpan, pilih],
  );
  return (
    <DaftarSeksi
      seksi={seksi}
      kunci={kunciItemTugas}
      baris={baris}
      kartu={mode === 'grid' ? gambarKartu : undefined}
      terpisah
      saringan={props.kelompok + JSON.stringify(saringan)}
      segar={segar}
      ruangBawah={ruangBawah}
      ListHeaderComponent={<Kepala {...props} />}
      ListEmptyComponent={<Kosong {...props} />}
    />
  );
}

interface BarisTugasProps {
  tugas: ItemTugas;
  jarak: string | null;
  pemantau: boolean;
  tersimpanOffline: boolean;
  alih?: (kunci: string) => void;
  mulai?: (kunci: string) => void;
  memilih: boolean;
  terpilih: boolean;
}

/** A card that is drawn again only when something about this very task has changed. */
const BarisTugas = memo(function BarisTugas({ alih, mulai, memilih, terpilih, ...kartu }: BarisTugasProps) {
  const { tugas } = kartu;
  const pilih = useMemo(() => {
    if (!alih || !mulai) return undefined;
    const kunci = kunciItemTugas(tugas);
    return {
      aktif: memilih,
      terpilih,
      bisa: bisaDipilihMassal(tugas),
      onToggle: () => alih(kunci),
      onMulai: () => mulai(kunci),
    };
  }, [tugas, alih, mulai, memilih, terpilih]);
  return <KartuTugasDaftar {...kartu} pilih={pilih} />;
});

function Kepala({ kotak: { pemantau, dariCache, terpotong }, tugas, saringan, onPilihUlp }: DaftarTugasProps) {
  const catatan = gabungTeks(' ', [
    dariCache && 'Sebagian tugas tampil dari simpanan offline.',
    terpotong > 0 && `+${terpotong} tugas lainnya tidak dimuat (batas 200 per sumber).`,
  ]);
  return (
    <View style={gaya.kepala}>
      {pemantau && <RingkasanTl tugas={tugas} ulpAktif={saringan.ulp} onPilihUlp={onPilihUlp} />}
      {catatan !== '' && <Text variant="keterangan">{catatan}</Text>}
    </View>
  );
}

function Kosong({ kotak, tugas, saringan, segar }: DaftarTugasProps) {
  if (kotak.isLoading) return <KeadaanMemuat pesan="Memuat…" />;
  if (kotak.galat && tugas.length === 0) return <KeadaanGagal pesan={kotak.galat} onCobaLagi={segar.mulai} />;
  const disaring = kueriCari(saringan) !== '' || saringan.status.length > 0 || jumlahDimensiAktif(saringan) > 0;
  const pesan = kotak.pemantau
    ? 'Work Order yang sudah ditugaskan di wilayah Anda akan muncul di sini.'
    : 'Work Order yang ditugaskan ke peran Anda akan muncul di sini.';
  return (
    <EmptyState
      Icon={ClipboardList}
      variant="compact"
      title={disaring ? 'Tidak ada yang cocok' : 'Tidak ada tugas berjalan'}
      subtitle={disaring ? 'Coba kata kunci lain atau longgarkan filter.' : pesan}
    />
  );
}

const gaya = StyleSheet.create({
  kepala: { gap: spacing.md, paddingHorizontal: TEPI, paddingBottom: spacing.md },
});
