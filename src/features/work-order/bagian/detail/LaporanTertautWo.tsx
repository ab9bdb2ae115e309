import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { GarisDetail, KartuDetail } from '@/components/detail/KartuDetail';
import { Lencana } from '@/shared/ui/Chip';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { LaporanMenunggu } from '../../data/laporan-menunggu';
import type { DetailWorkOrder, LaporanTertautWo as Laporan } from '../../rekaman';
import { ruteLaporanTertaut } from '../../rute';
import { labelStatusWo } from '../../status';
import { teksTanpaLaporan } from '../../tanpa-laporan';
import { formatTenggat } from '../../teks';
import { chipStatusTema, WARNA_STATUS_WO } from '../../warna';

interface LaporanTertautWoProps {
  wo: DetailWorkOrder;
  /** Whether this phone has a report of it that the server doesn't show yet. */
  menunggu: LaporanMenunggu;
}

/** The reports that carry a work order out. With any, they stand out from the other cards. */
export function LaporanTertautWo({ wo, menunggu }: LaporanTertautWoProps) {
  const { laporan, modul } = wo;
  const { aksen } = useWarna();
  const ada = laporan.length > 0;
  return (
    <View style={ada && [gaya.bingkai, { borderColor: aksen }]}>
      <KartuDetail judul="Laporan tertaut" keterangan={ada ? `${laporan.length} laporan` : undefined}>
        {ada ? (
          laporan.map((satu, ke) => (
            <View key={satu.id} style={gaya.satu}>
              {ke > 0 && <GarisDetail />}
              <BarisLaporan laporan={satu} onPress={() => router.push(ruteLaporanTertaut(modul, satu.id))} />
            </View>
          ))
        ) : (
          <Text variant="keterangan">{teksTanpaLaporan(wo, menunggu)}</Text>
        )}
      </KartuDetail>
    </View>
  );
}

const labelStatus = (status: string) => (status === 'DRAFT' ? 'Draft' : labelStatusWo(status)) || '-';

function BarisLaporan({ laporan, onPress }: { laporan: Laporan; onPress: () => void }) {
  const palet = useWarna();
  const { id, idLaporan, tanggal, waktu, mode, createdByName, keputusan, keterangan } = laporan;
  const kode = idLaporan || id;
  const status = laporan.status?.trim().toUpperCase() ?? '';
  const label = labelStatus(status);
  const warna = WARNA_STATUS_WO[status];
  const chip = warna && chipStatusTema(warna, palet.gelap);
  return (
    <Sentuh aria-label={`Buka laporan ${kode}, status ${label}`} onPress={onPress} style={gaya.satu}>
      <View style={gaya.baris}>
        <View style={gaya.melebar}>
          <Text variant="label" numberOfLines={1} style={gaya.tebal}>
            {kode}
          </Text>
          <Text variant="keterangan">
            {gabungTeks(' · ', [formatTenggat(tanggal), waktu, mode, createdByName]) || '-'}
          </Text>
        </View>
        <Lencana label={label} warna={chip?.fg} style={chip && { backgroundColor: chip.bg }} />
        <Text variant="label" warna="aksen">
          Buka
        </Text>
        <ChevronRight size={16} color={palet.aksen} />
      </View>
      {keputusan && <Keputusan {...keputusan} />}
      {keterangan ? (
        <View>
          <Text variant="keterangan">Keterangan pelapor</Text>
          <Text variant="isi" warna="sekunder" numberOfLines={3}>
            {keterangan}
          </Text>
        </View>
      ) : null}
    </Sentuh>
  );
}

const KEPUTUSAN = new Map([
  ['reject', { judul: 'Alasan ditolak', tanpaCatatan: 'Ditolak', warna: 'bahaya' } as const],
  ['approve', { judul: 'Catatan persetujuan', tanpaCatatan: 'Disetujui', warna: 'okTeks' } as const],
]);
const KEPUTUSAN_LAIN = { judul: 'Catatan TL', tanpaCatatan: null, warna: 'sekunder' } as const;

/** What the team lead has said about the report. */
function Keputusan({ aksi, oleh, catatan }: NonNullable<Laporan['keputusan']>) {
  const { judul, tanpaCatatan, warna } = KEPUTUSAN.get(aksi ?? '') ?? KEPUTUSAN_LAIN;
  const kepala = catatan ? judul : tanpaCatatan;
  if (!kepala) return null;
  return (
    <View>
      <Text variant="keterangan" warna={warna} style={gaya.tebal}>
        {gabungTeks(' · ', [kepala, oleh])}
      </Text>
      {catatan ? (
        <Text variant="isi" warna={warna}>
          {catatan}
        </Text>
      ) : null}
    </View>
  );
}

const gaya = StyleSheet.create({
  bingkai: { borderWidth: 1, borderRadius: radius.xl },
  satu: { gap: spacing.md },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  melebar: { flex: 1 },
  tebal: { fontWeight: '700' },
});
