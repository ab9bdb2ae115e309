import { useQuery } from '@tanstack/react-query';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { MINUTE_MS } from '@/shared/util/durasi';
import { gabungTeks } from '@/shared/util/teks';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { ambilUkurAcuan } from '../../api';
import { QK_WORK_ORDER } from '../../data/kunci';
import { formatTenggat } from '../../teks';
import {
  AMBANG_UKUR_ACUAN,
  angkaUkur,
  susunUkurAcuan,
  tanggalWitaDariIso,
  tingkatUkur,
  type UkurBerlabel,
} from '../../ukur-acuan';
import { BarisSelUkur, gayaKotakUkur, SelUkur } from '../SelUkur';

const { unbalance, overload, drop } = AMBANG_UKUR_ACUAN;
const CATATAN_KAKI = `Arus dalam ampere. Merah: unbalance > ${unbalance}%, beban > ${overload}%, tegangan turun > ${Math.abs(drop)}%.`;

type BukaLaporan = (idLaporan: string) => void;

interface KartuUkurAcuanWoProps {
  asetGarduId: string;
  /** When the work order was made. */
  dibuatPada: string;
  onBukaLaporan?: BukaLaporan;
  /** A number that the page raises whenever the user reloads. */
  muatUlangKe?: number;
}

/** The measurements on which a work order rests, and those made since. It reads them itself. */
export function KartuUkurAcuanWo({ asetGarduId, dibuatPada, onBukaLaporan, muatUlangKe = 0 }: KartuUkurAcuanWoProps) {
  const { aksen } = useWarna();
  const sebelum = tanggalWitaDariIso(dibuatPada);
  const { data, isLoading, refetch } = useQuery({
    queryKey: [...QK_WORK_ORDER.ukurAcuan, asetGarduId, 'ukur-acuan', sebelum],
    queryFn: () => ambilUkurAcuan(asetGarduId, sebelum),
    staleTime: MINUTE_MS,
    retry: 1,
  });
  const muatUlang = useFungsiStabil(() => refetch());
  useEffect(() => {
    if (muatUlangKe > 0) void muatUlang();
  }, [muatUlangKe, muatUlang]);

  const { acuan, terbaru } = susunUkurAcuan(data);
  const baris = (daftar: readonly UkurBerlabel[]) =>
    daftar.map((x) => <BarisUkur key={x.label} x={x} onBuka={onBukaLaporan} />);

  function isi() {
    if (!data && isLoading) {
      return (
        <View style={gaya.baris}>
          <ActivityIndicator size="small" color={aksen} />
          <Text variant="keterangan">Memuat pengukuran…</Text>
        </View>
      );
    }
    if (!data) {
      return (
        <Text variant="keterangan">
          Pengukuran gardu belum bisa dimuat — biasanya karena tidak ada sinyal. Tarik layar ke bawah untuk mencoba
          lagi.
        </Text>
      );
    }
    if (acuan.length + terbaru.length === 0) {
      return <Text variant="keterangan">Belum ada pengukuran sah (disetujui) untuk gardu ini.</Text>;
    }
    return (
      <>
        <Text variant="keterangan">
          {acuan.length > 0
            ? 'Terakhir sebelum WO dibuat — angka yang menjadi dasar WO ini.'
            : 'Tidak ada pengukuran sah sebelum WO dibuat.'}
        </Text>
        {baris(acuan)}
        {terbaru.length > 0 && (
          <>
            <GarisDetail />
            <Text variant="keterangan">Terbaru — sesudah WO dibuat.</Text>
            {baris(terbaru)}
          </>
        )}
        <Text variant="keterangan">{CATATAN_KAKI}</Text>
      </>
    );
  }

  return (
    <KartuDetail
      judul="Pengukuran acuan"
      keterangan={data?.kapasitas ? `Trafo ${angkaUkur(data.kapasitas)} kVA` : undefined}
    >
      {isi()}
    </KartuDetail>
  );
}

function BarisUkur({ x: { label, b }, onBuka }: { x: UkurBerlabel; onBuka?: BukaLaporan }) {
  const palet = useWarna();
  const { idLaporan, ukur } = b;
  const tanggal = formatTenggat(b.tanggal?.slice(0, 10)) ?? '—';
  const tingkat = tingkatUkur(b);
  const buka = idLaporan && onBuka ? () => onBuka(idLaporan) : undefined;
  const isi = (
    <>
      <View style={gaya.baris}>
        <Text variant="label" style={gaya.kepala}>{`${label} · ${tanggal}`}</Text>
        {idLaporan ? (
          <Text variant="keterangan" warna={buka ? 'aksen' : 'redup'} numberOfLines={1} style={gaya.kode}>
            {idLaporan}
          </Text>
        ) : null}
        {buka && <ChevronRight size={16} color={palet.aksen} />}
      </View>
      <BarisSelUkur>
        {(['r', 's', 't', 'n'] as const).map((fasa) => (
          <SelUkur key={fasa} label={fasa.toUpperCase()} nilai={angkaUkur(ukur[fasa])} />
        ))}
      </BarisSelUkur>
      <BarisSelUkur>
        <SelUkur label="Unbalance" nilai={angkaUkur(b.pctUnbalance, 1, '%')} tingkat={tingkat.unbalance} />
        <SelUkur label="Beban" nilai={angkaUkur(b.pctLoad, 1, '%')} tingkat={tingkat.beban} />
        <SelUkur label="V F-N" nilai={angkaUkur(b.vFN, 0, ' V')} tingkat={tingkat.tegangan} ganda />
      </BarisSelUkur>
    </>
  );
  const { kotak } = gayaKotakUkur(palet);
  if (!buka) return <View style={kotak}>{isi}</View>;
  return (
    <Sentuh
      role="link"
      aria-label={gabungTeks(' ', ['Buka laporan pengukuran', idLaporan, label, tanggal])}
      onPress={buka}
      style={kotak}
    >
      {isi}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  kepala: { fontWeight: '700' },
  kode: { flex: 1, textAlign: 'right' },
});
