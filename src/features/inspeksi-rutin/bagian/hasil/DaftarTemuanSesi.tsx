import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { LABEL_KLASIFIKASI_SESI, labelStatusTemuanSesi, tempatHasil } from '../../aturan/teks-hasil';
import { warnaStatusTemuanSesi } from '../../warna';

/** A finding of a session. */
export interface BarisTemuanSesi {
  id: string;
  idLaporan?: string | null;
  status?: string | null;
  klasifikasi?: string | null;
  /** The defects of the finding as a text. */
  rincian?: string | null;
  catatan?: string | null;
  segmen?: string | null;
}

interface DaftarTemuanSesiProps {
  temuan: readonly BarisTemuanSesi[];
  /** How many findings there are, with those that aren't in the list. */
  jumlahTotal: number;
  /** Closes the sheet around the list, before a finding opens. */
  onTutup?: () => void;
}

/** The findings that a session has raised. Each leads to its own screen. */
export function DaftarTemuanSesi({ temuan, jumlahTotal, onTutup }: DaftarTemuanSesiProps) {
  const { bahaya, garisHalus } = useWarna();
  if (jumlahTotal === 0) return null;
  const sisa = jumlahTotal - temuan.length;
  function buka(id: string): void {
    onTutup?.();
    setelahSheetTertutup(() => router.push({ pathname: '/temuan/[id]', params: { id } }));
  }
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <TriangleAlert size={16} color={bahaya} />
        <Text variant="label" style={gaya.judul}>
          Temuan dari sesi ini
        </Text>
        <Text variant="keterangan">{`${jumlahTotal} temuan`}</Text>
      </View>
      {temuan.map((satu, ke) => (
        <Sentuh
          key={satu.id}
          aria-label={`Buka temuan ${satu.idLaporan ?? ''}`}
          onPress={() => buka(satu.id)}
          style={[gaya.baris, ke > 0 && { borderTopWidth: 1, borderTopColor: garisHalus }]}
        >
          <IsiTemuan temuan={satu} />
        </Sentuh>
      ))}
      {sisa > 0 && (
        <Text variant="keterangan" style={gaya.sisa}>
          {`${sisa} temuan lain belum tampil — hasilnya belum terkirim, atau di luar akses peran Anda.`}
        </Text>
      )}
    </Kartu>
  );
}

function IsiTemuan({ temuan }: { temuan: BarisTemuanSesi }) {
  const { gelap, pudar } = useWarna();
  const { idLaporan, status, rincian, catatan, klasifikasi, segmen } = temuan;
  const warna = status ? warnaStatusTemuanSesi(status, gelap) : null;
  const tempat = tempatHasil(LABEL_KLASIFIKASI_SESI[klasifikasi ?? ''], segmen);
  return (
    <>
      <View style={gaya.isi}>
        <View style={gaya.kode}>
          <Text variant="label" numberOfLines={1} style={gaya.tebal}>
            {idLaporan || 'Temuan'}
          </Text>
          {status && warna ? (
            <Lencana label={labelStatusTemuanSesi(status)} warna={warna.fg} style={{ backgroundColor: warna.bg }} />
          ) : null}
        </View>
        {rincian ? (
          <Text variant="isi" numberOfLines={2}>
            {rincian}
          </Text>
        ) : null}
        {catatan ? (
          <Text variant="keterangan" numberOfLines={2}>
            {catatan}
          </Text>
        ) : null}
        {tempat ? <Text variant="keterangan">{tempat}</Text> : null}
      </View>
      <ChevronRight size={16} color={pudar} />
    </>
  );
}

const gaya = StyleSheet.create({
  kartu: { paddingVertical: spacing.md, paddingHorizontal: spacing.lg },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 32 },
  judul: { flex: 1, fontWeight: '700' },
  baris: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.md },
  isi: { flex: 1, gap: 2 },
  kode: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tebal: { flexShrink: 1, fontWeight: '700' },
  sisa: { paddingBottom: spacing.sm },
});
