import Info from 'lucide-react-native/icons/info';
import MapPin from 'lucide-react-native/icons/map-pin';
import Trophy from 'lucide-react-native/icons/trophy';
import { useCallback, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { TEPI } from '@/components/daftar/ukuran';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { catatanPapan, susunPapan, teksBaris } from '../aturan';
import type { BarisPapan, PapanPoin } from '../rekaman';
import { BarisPeringkat, PosisiSaya } from './BarisPeringkat';
import { Podium } from './Podium';
import { Ringkas } from './Ringkas';

interface PapanProps {
  papan: PapanPoin;
  userId: string | undefined;
  /** Stands for module, period and ULP. */
  saringan: string;
  /** Must keep its identity. */
  onPilih: (baris: BarisPapan) => void;
}

// The server gives the rows of a ULP board no id.
const kunciBaris = ({ userId, nama }: BarisPapan) => userId || `ulp ${nama}`;

export function Papan({ papan, userId, saringan, onPilih }: PapanProps) {
  const isi = useMemo(() => susunPapan(papan, userId), [papan, userId]);
  const { podium, daftar, milikSaya, satuan, skala } = isi;
  const seksi = useMemo(() => [{ title: '', data: daftar }], [daftar]);
  const baris = useCallback(
    (satu: BarisPapan) => (
      <BarisPeringkat
        baris={satu}
        keterangan={teksBaris(satu, papan)}
        saya={satu === milikSaya}
        skala={skala}
        onPilih={onPilih}
      />
    ),
    [papan, milikSaya, skala, onPilih],
  );
  const { total, perUlp, peringkat } = papan;
  return (
    <DaftarSeksi<BarisPapan>
      seksi={seksi}
      baris={baris}
      kunci={kunciBaris}
      saringan={saringan}
      ruangBawah={spacing['3xl']}
      ListHeaderComponent={
        <View style={gaya.atas}>
          {total && (
            <Ringkas
              angka={[
                { label: 'Petugas', nilai: total.petugas },
                { label: 'Laporan', nilai: total.laporan },
                { label: 'Total poin', nilai: total.poin, tebal: true },
              ]}
            />
          )}
          {podium.length > 0 && <Podium podium={podium} milikSaya={milikSaya} satuan={satuan} onPilih={onPilih} />}
          {milikSaya && milikSaya.urutan > 3 && (
            <PosisiSaya
              baris={milikSaya}
              satuan={satuan}
              petugas={total?.petugas ?? peringkat.length}
              onPilih={onPilih}
            />
          )}
          <Text variant="keterangan">
            {`Tekan baris ${perUlp ? 'ULP' : 'petugas'} untuk melihat laporan mana menyumbang berapa poin.`}
          </Text>
        </View>
      }
      ListFooterComponent={<Catatan papan={papan} />}
    />
  );
}

const IKON = { terpotong: Info, isi: Info, wilayah: MapPin, piala: Trophy };

function Catatan({ papan }: Pick<PapanProps, 'papan'>) {
  const { kuning, petunjuk } = useWarna();
  return (
    <View style={gaya.bawah}>
      {catatanPapan(papan).map(({ jenis, teks }) => (
        <BarisCatatan
          key={teks}
          Icon={IKON[jenis]}
          teks={teks}
          warna={jenis === 'terpotong' ? kuning[700] : petunjuk}
        />
      ))}
    </View>
  );
}

function BarisCatatan({ Icon, teks, warna }: { Icon: typeof Info; teks: string; warna: string }) {
  return (
    <View style={gaya.catatan}>
      <Icon size={12} color={warna} style={gaya.ikon} />
      <Text variant="keterangan" style={[gaya.teks, { color: warna }]}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  atas: { gap: spacing.lg, paddingHorizontal: TEPI, paddingBottom: spacing.lg },
  bawah: { gap: spacing.md, paddingHorizontal: TEPI, paddingTop: spacing.xl },
  catatan: { flexDirection: 'row', gap: spacing.sm },
  ikon: { marginTop: 3 },
  teks: { flex: 1 },
});
