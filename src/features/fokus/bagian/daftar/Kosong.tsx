import Check from 'lucide-react-native/icons/check';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View, type ViewProps } from 'react-native';

import { SESI_MENYAMBUNG, useKurangPassword } from '@/shared/auth/tanya-password';
import { useTerhubung } from '@/shared/network/net';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { buatGaya } from '@/shared/ui/gaya';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { hariWita, type Instant } from '@/shared/util/wita';

import { jamWitaTitik, tanggalPendek } from '../../antrean/teks';
import { useBolehBacaServer } from '../../data/use-sumber-tersimpan';
import { SARING_JARINGAN_KOSONG } from '../../saring/aturan';
import { useSaringJaringanFokus } from '../../saring/toko';
import { warnaFokusTema } from '../../warna';
import { useLaporIntip } from '../lembar/konteks';

export interface KosongProps {
  judul: string;
  isi: string;
  /** When the server last answered. */
  sinkron?: Instant | null;
  memuat: boolean;
  onPeriksa: () => void;
}

/** Everything is done. Shown only when that is known. */
export function Kosong({ judul, isi, sinkron, memuat, onPeriksa }: KosongProps) {
  const palet = useWarna();
  const gaya = gayaKosong(palet);
  const laporIntip = useLaporIntip();
  return (
    <View onLayout={laporIntip} style={gaya.kolom}>
      <View style={gaya.ubin}>
        <Check size={34} strokeWidth={3} color={warnaFokusTema(palet).hijau} />
      </View>
      <Text variant="besar" style={gaya.tengah}>
        {judul}
      </Text>
      <Text variant="isi" warna="sekunderLembut" style={gaya.tengah}>
        {isi}
      </Text>
      {sinkron ? (
        <Text variant="keterangan">
          Sinkron terakhir {tanggalPendek(hariWita(sinkron))}, {jamWitaTitik(sinkron)}
        </Text>
      ) : null}
      <Tombol
        rupa="garis"
        nada="netral"
        ukuran="besar"
        Icon={RefreshCw}
        label="Periksa tugas baru"
        sibuk={memuat}
        onPress={() => cobaLagi(onPeriksa)}
        style={gaya.tombol}
      />
    </View>
  );
}

/** The network filter hides every row. */
export function KosongSaring({ teks }: { teks: string }) {
  const laporIntip = useLaporIntip();
  const terapkan = useSaringJaringanFokus((toko) => toko.terapkan);
  return (
    <PesanDaftar teks={teks} onLayout={laporIntip}>
      <Tombol rupa="polos" label="Hapus filter" onPress={() => terapkan(SARING_JARINGAN_KOSONG)} />
    </PesanDaftar>
  );
}

interface BelumTermuatProps {
  /** What would be listed, such as "Daftar tugas". */
  apa: string;
  memuat: boolean;
  /** Why the server's answer is missing, if that is known. */
  galat?: string | null;
  onCobaLagi: () => void;
}

function useSebabBelumTermuat(apa: string): string {
  const tersambung = useTerhubung();
  const kurangPassword = useKurangPassword();
  if (useBolehBacaServer()) return `${apa} gagal dimuat.`;
  const saran = kurangPassword ? 'Sesi sedang offline: masukkan password dulu.' : SESI_MENYAMBUNG;
  return `${apa} belum ada di HP ini. ${tersambung ? saran : 'Cari tempat yang ada sinyal.'}`;
}

/** Nobody knows yet whether there is anything to list. */
export function BelumTermuat({ apa, memuat, galat, onCobaLagi }: BelumTermuatProps) {
  const palet = useWarna();
  const sebab = useSebabBelumTermuat(apa);
  if (memuat) return <ActivityIndicator color={palet.aksen} style={gayaKosong(palet).memuat} />;
  return (
    <PesanDaftar teks={galat ?? sebab}>
      <Tombol rupa="polos" label="Coba lagi" onPress={() => cobaLagi(onCobaLagi)} />
    </PesanDaftar>
  );
}

/** The button makes its notice no higher than a line of text does. */
const SEBARIS = { marginVertical: -spacing.md };

/** Stands above rows that would otherwise pass for the whole list: its main part is still missing. */
export function KabarBelumTermuat({ apa, memuat, onCobaLagi }: Omit<BelumTermuatProps, 'galat'>) {
  const sebab = useSebabBelumTermuat(apa);
  return (
    <KotakPesan
      nada={memuat ? 'info' : 'pending'}
      pesan={memuat ? `${apa} sedang dimuat…` : sebab}
      ujung={
        !memuat && (
          <Tombol rupa="polos" ukuran="kecil" label="Coba lagi" onPress={() => cobaLagi(onCobaLagi)} style={SEBARIS} />
        )
      }
    />
  );
}

interface PesanDaftarProps extends Pick<ViewProps, 'onLayout'> {
  teks: string;
  children?: ReactNode;
}

/** Says in the middle of the sheet why there are no rows. */
export function PesanDaftar({ teks, onLayout, children }: PesanDaftarProps) {
  const gaya = gayaKosong(useWarna());
  return (
    <View onLayout={onLayout} style={gaya.kolom}>
      <Text variant="isi" warna="redup" style={gaya.tengah}>
        {teks}
      </Text>
      {children}
    </View>
  );
}

const gayaKosong = buatGaya((palet) =>
  StyleSheet.create({
    kolom: { alignItems: 'center', gap: spacing.md, paddingVertical: spacing.xl },
    ubin: {
      width: 72,
      height: 72,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 36,
      backgroundColor: palet.okTint,
    },
    tengah: { textAlign: 'center' },
    memuat: { marginTop: spacing['3xl'] },
    tombol: { alignSelf: 'stretch', height: 54, marginTop: spacing.md, borderWidth: 2 },
  }),
);
