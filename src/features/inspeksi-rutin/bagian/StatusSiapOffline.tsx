import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudDownload from 'lucide-react-native/icons/cloud-download';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useJalurJtmOffline, useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useMasterTemuan } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';
import { useTerhubung } from '@/shared/network/net';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { formatWita } from '@/shared/util/wita';

import type { useDataPatroliOffline } from '../data/patroli-offline';

type DataPatroli = ReturnType<typeof useDataPatroliOffline>;

interface StatusSiapOfflineProps {
  /** The ULP of the patrol. */
  ulp: string;
  /** What `useDataPatroliOffline` gives for that ULP. */
  data: DataPatroli;
  /** One line that speaks only of the poles. */
  ringkas?: boolean;
}

const waktu = (kapan: number) => formatWita(kapan, { withTime: true });

/** Whether the phone has what a patrol needs without a signal, and a way to fetch it. */
export function StatusSiapOffline({ ulp, data, ringkas = false }: StatusSiapOfflineProps) {
  const jalur = useJalurJtmOffline();
  const terhubung = useTerhubung();
  const adaTemuan = isiDaftar(useMasterTemuan().data?.temuan).length > 0;
  const siap = jalur.ada && data.penuh !== null && adaTemuan;
  if (jalur.membaca || data.membaca) return <BarisStatus memuat>Memeriksa data offline…</BarisStatus>;

  function unduh(): void {
    data.unduh();
    // The row of the lines goes on telling how things are.
    jalur.unduh().catch(() => {});
  }
  const tombol = terhubung && !data.menyiapkan && (
    <Tombol
      label={data.penuh ? 'Perbarui' : 'Unduh sekarang'}
      aria-label="Perbarui data offline"
      rupa="polos"
      ukuran="kecil"
      onPress={() => cobaLagi(unduh)}
      style={gaya.tombol}
    />
  );
  const Bentuk = ringkas ? BarisSiap : KartuSiap;
  return <Bentuk ulp={ulp} data={data} jalur={jalur} siap={siap} adaTemuan={adaTemuan} tombol={tombol} />;
}

interface BentukProps extends Omit<StatusSiapOfflineProps, 'ringkas'> {
  jalur: { ada: boolean; waktu: number | null };
  adaTemuan: boolean;
  siap: boolean;
  tombol: React.ReactNode;
}

function BarisSiap({ ulp, data: { penuh, menyiapkan, galat }, siap, tombol }: BentukProps) {
  const { slate, kuning } = useWarna();
  function teks(): string {
    if (menyiapkan) return `Mengunduh tiang ULP ${ulp} untuk dipakai tanpa sinyal…`;
    if (penuh) return `Siap offline · tiang ${penuh.segmen} segmen, diperbarui ${waktu(penuh.waktu)}`;
    return galat ?? `Tiang ULP ${ulp} belum diunduh — dibutuhkan saat tanpa sinyal`;
  }
  return (
    <View style={gaya.baris}>
      <Tanda siap={siap} memuat={menyiapkan} />
      <Text variant="keterangan" numberOfLines={2} style={[gaya.isi, { color: siap ? slate[600] : kuning[800] }]}>
        {teks()}
      </Text>
      {tombol}
    </View>
  );
}

function KartuSiap({ ulp, data: { penuh, menyiapkan, galat }, jalur, adaTemuan, siap, tombol }: BentukProps) {
  const { hijau, kuning } = useWarna();
  const { katalog } = useKatalogJtm();
  const skala = siap ? hijau : kuning;
  const umurJalur = jalur.waktu === null ? '' : `, ${waktu(jalur.waktu)}`;
  function teksTiang(): string {
    if (menyiapkan) return `Mengunduh tiang ULP ${ulp}…`;
    if (penuh) return `Tiang ULP ${ulp} · ${penuh.tiang} tiang, ${waktu(penuh.waktu)}`;
    return galat ?? `Tiang ULP ${ulp} belum diunduh`;
  }
  return (
    <View style={[gaya.kartu, { borderColor: skala[200], backgroundColor: skala[50] }]}>
      <View style={gaya.baris}>
        <CloudDownload size={18} color={skala[700]} />
        <Text variant="label" style={[gaya.isi, gaya.tebal, { color: skala[800] }]}>
          {siap ? 'Siap dipakai tanpa sinyal' : 'Belum siap dipakai tanpa sinyal'}
        </Text>
        {tombol}
      </View>
      <BarisStatus siap={jalur.ada}>
        {jalur.ada
          ? `Jalur JTM · ${katalog.length} segmen${umurJalur}`
          : 'Jalur JTM belum diunduh — buka halaman ini saat online'}
      </BarisStatus>
      <BarisStatus siap={penuh !== null} memuat={menyiapkan}>
        {teksTiang()}
      </BarisStatus>
      <BarisStatus siap={adaTemuan}>
        {adaTemuan ? 'Daftar item temuan' : 'Daftar item temuan belum tersinkron'}
      </BarisStatus>
    </View>
  );
}

interface TandaProps {
  siap?: boolean;
  memuat?: boolean;
}

function BarisStatus({ children, ...tanda }: TandaProps & { children: string }) {
  return (
    <View style={gaya.baris}>
      <Tanda {...tanda} />
      <Text variant="keterangan" warna="sekunder" style={gaya.isi}>
        {children}
      </Text>
    </View>
  );
}

function Tanda({ siap = false, memuat = false }: TandaProps) {
  const { hijau, kuning } = useWarna();
  if (memuat) return <ActivityIndicator size={14} color={kuning[700]} />;
  return siap ? <CircleCheck size={14} color={hijau[700]} /> : <TriangleAlert size={14} color={kuning[700]} />;
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.sm, padding: spacing.lg, borderWidth: 1, borderRadius: radius.lg },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  isi: { flex: 1 },
  tebal: { fontWeight: '700' },
  tombol: { paddingHorizontal: spacing.sm, marginVertical: -spacing.sm },
});
