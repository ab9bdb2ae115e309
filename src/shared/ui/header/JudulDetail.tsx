import { StyleSheet, View } from 'react-native';

import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';

import { formatTanggalId } from '../format-tanggal';
import { teksDiAtas } from '../kontras';
import { useWarna } from '../tema';
import { Text } from '../Text';
import { radius, spacing } from '../token';

interface Props {
  /** The report's number. */
  id?: string;
  tanggal?: Date | string | null;
  status?: string;
  /** Stands for a missing number. */
  kosong?: string;
}

/** The title of a report's detail screen. */
export function JudulDetail({ id = '', tanggal, status = '', kosong = 'Detail Laporan' }: Props) {
  const warna = useWarna();
  const bernomor = id.trim() !== '';
  const teksTanggal = tanggal ? formatTanggalId(tanggal) : '';
  const kunciStatus = status.trim().toUpperCase();
  return (
    <View>
      <Text role="heading" numberOfLines={1} style={[gaya.nomor, { color: bernomor ? warna.teks : warna.petunjuk }]}>
        {bernomor ? id : kosong}
      </Text>
      {teksTanggal || kunciStatus ? (
        <View style={gaya.rincian}>
          {teksTanggal ? (
            <Text numberOfLines={1} style={[gaya.tanggal, { color: warna.sekunderLembut }]}>
              {teksTanggal}
            </Text>
          ) : null}
          {kunciStatus ? <ChipStatus status={kunciStatus} /> : null}
        </View>
      ) : null}
    </View>
  );
}

function ChipStatus({ status }: { status: string }) {
  const { netral } = useWarna();
  const latar = STATUS_TEMUAN_COLOR[status] ?? netral;
  return (
    <View style={[gaya.chip, { backgroundColor: latar }]}>
      <Text numberOfLines={1} style={[gaya.status, { color: teksDiAtas(latar) }]}>
        {status}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  nomor: { fontSize: 17, fontWeight: '700' },
  rincian: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: 2 },
  tanggal: { fontSize: 11.5 },
  chip: { flexShrink: 1, paddingHorizontal: spacing.sm, borderRadius: radius.pill },
  status: { fontSize: 10, lineHeight: 14, fontWeight: '700' },
});
