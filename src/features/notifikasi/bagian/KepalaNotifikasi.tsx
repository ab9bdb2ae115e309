import CheckCheck from 'lucide-react-native/icons/check-check';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { TombolSegarkan } from '@/components/daftar/segar';
import { Lencana } from '@/shared/ui/Chip';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import type { DaftarNotifikasi } from '../data';
import { useTandaiSemuaDibaca } from '../kirim';
import { hitungBelumPerSaringan, PILIHAN_SARINGAN, type Saringan } from '../susunan';
import { batasiAngka } from '../teks';

interface KepalaProps {
  daftar: DaftarNotifikasi;
  saringan: Saringan;
  onSaringan: (saringan: Saringan) => void;
}

function subjudul({ aktif, isLoading }: DaftarNotifikasi, belum: number): string {
  if (!aktif) return 'Butuh sambungan ke server';
  if (isLoading) return 'Memuat…';
  return belum > 0 ? `${belum} belum dibaca` : 'Pemberitahuan untuk Anda';
}

const tampilkanGagal = () => showDialog('Gagal menandai', 'Periksa koneksi internet lalu coba lagi.');

/** The title and the filters. Their counts are those of the loaded pages, and not the server's. */
export function KepalaNotifikasi({ daftar, saringan, onSaringan }: KepalaProps) {
  const { aktif, rows, adaBelumDibaca, menyegarkan, segarkan } = daftar;
  const tandaiSemua = useTandaiSemuaDibaca();
  const belum = useMemo(() => hitungBelumPerSaringan(rows), [rows]);
  const aksi = (
    <>
      {aktif && <TombolSegarkan segar={{ berjalan: menyegarkan, mulai: segarkan }} />}
      {adaBelumDibaca && (
        <TombolIkon
          Icon={CheckCheck}
          label="Tandai semua dibaca"
          rupa="lembut"
          nada="aksen"
          sisi={38}
          disabled={tandaiSemua.isPending}
          onPress={() => tandaiSemua.mutateAsync().catch(tampilkanGagal)}
        />
      )}
    </>
  );
  return (
    <>
      <LayarHeader judul="Notifikasi" subjudul={subjudul(daftar, belum.semua)} kembaliKe="/" aksi={aksi} />
      {aktif && rows.length > 0 && (
        <GulirSamping role="tablist" contentContainerStyle={gaya.deret}>
          {PILIHAN_SARINGAN.map(({ key, label }) => (
            <Tab
              key={key}
              label={label}
              belum={key === 'semua' ? 0 : belum[key]}
              terpilih={key === saringan}
              onPress={() => onSaringan(key)}
            />
          ))}
        </GulirSamping>
      )}
    </>
  );
}

function Tab({
  label,
  belum,
  terpilih,
  onPress,
}: {
  label: string;
  belum: number;
  terpilih: boolean;
  onPress: () => void;
}) {
  const { aksen } = useWarna();
  return (
    <Sentuh
      role="tab"
      aria-selected={terpilih}
      aria-label={belum > 0 ? `${label}, ${belum} belum dibaca` : label}
      onPress={onPress}
      style={gaya.tab}
    >
      <Text variant="label" warna={terpilih ? 'aksen' : 'sekunderLembut'}>
        {label}
      </Text>
      {belum > 0 && <Lencana label={batasiAngka(belum)} nada={terpilih ? 'aksen' : 'netral'} style={gaya.angka} />}
      {terpilih && <View style={[gaya.garis, { backgroundColor: aksen }]} />}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  deret: { paddingHorizontal: spacing.sm },
  tab: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, height: 44, paddingHorizontal: 10 },
  angka: { paddingHorizontal: spacing.sm, paddingVertical: 0 },
  garis: { position: 'absolute', left: 10, right: 10, bottom: 0, height: 2.5, borderRadius: 2 },
});
