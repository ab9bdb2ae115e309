import CalendarDays from 'lucide-react-native/icons/calendar-days';
import { useCallback, useMemo, type ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarSeksi } from '@/components/daftar/DaftarSeksi';
import { EmptyState } from '@/components/daftar/EmptyState';
import { TidakCocok } from '@/components/daftar/KosongKatalog';
import { TEPI } from '@/components/daftar/ukuran';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { akhirPekan, namaHariPenuh, petakMinggu, tanggalPanjang, type Kalender } from '../kalender';
import type { RencanaKerja } from '../rekaman';
import { KartuRencana } from './KartuRencana';

interface DaftarRencanaProps {
  kalender: Kalender;
  perHari: ReadonlyMap<string, readonly RencanaKerja[]>;
  bolehTulis: boolean;
  /** Only plans of one kind or one ULP are shown. */
  tersaring: boolean;
  /** Stands above the list and scrolls with it. */
  atas?: ReactElement;
  /** The day that the list of a week shows at its top. */
  gulirKe: { title: string } | null;
  /** Both must keep their identity. */
  onHari: (hari: string) => void;
  onRencana: (rencana: RencanaKerja) => void;
}

interface Terdaftar {
  hari: string;
  rencana: RencanaKerja;
}

interface Hari {
  title: string;
  data: Terdaftar[];
}

const kunciBaris = ({ hari, rencana }: Terdaftar) => `${hari} ${rencana.id}`;

/** The plans of the chosen day, or of each day of its week. */
export function DaftarRencana(props: DaftarRencanaProps) {
  const { kalender, perHari, bolehTulis, tersaring, atas, gulirKe, onHari, onRencana } = props;
  const { tampilan, hari, hariIni } = kalender;
  const seksi = useMemo(
    () =>
      (tampilan === 'minggu' ? petakMinggu(hari) : [hari]).map((title): Hari => ({
        title,
        data: (perHari.get(title) ?? []).map((rencana) => ({ hari: title, rencana })),
      })),
    [tampilan, hari, perHari],
  );
  const kepala = useCallback(
    ({ title, data }: Hari) => (
      <KepalaHari
        tampilan={tampilan}
        title={title}
        jumlah={data.length}
        hariIni={title === hariIni}
        tersaring={tersaring}
        onHari={onHari}
      />
    ),
    [tampilan, hariIni, tersaring, onHari],
  );
  const baris = useCallback((satu: Terdaftar) => <KartuRencana {...satu} onPress={onRencana} />, [onRencana]);
  return (
    <DaftarSeksi<Terdaftar, Hari>
      seksi={seksi}
      kepala={kepala}
      baris={baris}
      kunci={kunciBaris}
      terpisah
      gulirKe={gulirKe}
      ruangBawah={spacing['3xl']}
      ListHeaderComponent={atas}
      ListFooterComponent={
        tampilan === 'minggu' || perHari.has(hari) ? undefined : tersaring ? (
          <TidakCocok objek="rencana" pesan="Tanggal ini mungkin berisi rencana lain. Longgarkan saringannya." />
        ) : (
          <EmptyState
            variant="compact"
            Icon={CalendarDays}
            title="Tanggal ini masih kosong"
            subtitle={
              bolehTulis
                ? 'Tekan Tambah di atas untuk menyusun rencana di tanggal ini.'
                : 'Belum ada rencana yang menyentuh tanggal ini.'
            }
          />
        )
      }
    />
  );
}

interface KepalaHariProps extends Pick<Kalender, 'tampilan'>, Pick<DaftarRencanaProps, 'tersaring'> {
  title: string;
  jumlah: number;
  hariIni: boolean;
  onHari: (hari: string) => void;
}

/** A day's heading looks the same where it can't be tapped. */
const TETAP = {};

const NAMA = {
  bulan: tanggalPanjang,
  minggu: (hari: string) => `${namaHariPenuh(hari)}, ${tanggalPanjang(hari)}`,
  hari: namaHariPenuh,
};

function KepalaHari({ tampilan, title, jumlah, hariIni, tersaring, onHari }: KepalaHariProps) {
  const { kanvas } = useWarna();
  const mingguan = tampilan === 'minggu';
  const warna = mingguan && hariIni ? 'aksen' : mingguan && akhirPekan(title) ? 'redup' : 'teks';
  return (
    <View style={{ backgroundColor: kanvas }}>
      <Sentuh disabled={!mingguan} gayaMati={TETAP} onPress={() => onHari(title)} style={gaya.kepala}>
        <Text variant="label" warna={warna} numberOfLines={1} style={gaya.nama}>
          {`${NAMA[tampilan](title)}${hariIni ? ' · hari ini' : ''}`}
        </Text>
        <Text variant="keterangan">{jumlah} rencana</Text>
      </Sentuh>
      {mingguan && jumlah === 0 && (
        <Text variant="keterangan" style={gaya.kosong}>
          {tersaring ? 'Tidak ada rencana yang cocok' : 'Tidak ada rencana'}
        </Text>
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingHorizontal: TEPI },
  nama: { flex: 1 },
  kosong: { paddingHorizontal: TEPI, paddingBottom: spacing.lg },
});
