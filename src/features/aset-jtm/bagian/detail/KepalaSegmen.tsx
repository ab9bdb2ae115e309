import { router } from 'expo-router';
import Pencil from 'lucide-react-native/icons/pencil';
import { StyleSheet, View } from 'react-native';

import { AKSES_KELOLA_ASET_JTM } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { TINGGI_BILAH, TINGGI_BILAH_DUA_BARIS } from '@/shared/ui/header/tinggi';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

import { denganSebutan, formatPanjang, rangkai } from '../../format';
import type { JtmLine } from '../../rekaman';
import type { JtmSegmenDetail } from '../../rekaman-segmen';
import { oranye, warnaStatusOperasi } from '../../warna';

interface JudulSegmenProps {
  /** The name to show until a record has come. */
  nama?: string;
  segmen?: JtmLine | JtmSegmenDetail;
}

export function JudulSegmen({ nama, segmen }: JudulSegmenProps) {
  const { gelap } = useWarna();
  const judul = denganSebutan('Segmen', segmen?.segmen ?? nama);
  const panjang = segmen?.panjangMeter ?? 0;
  const status = segmen?.statusOperasi?.trim();
  const keterangan = rangkai([segmen?.penyulang, denganSebutan('Zona', segmen?.zona)]);
  return (
    <View>
      <Text role="heading" warna={judul ? 'teks' : 'pudar'} numberOfLines={1} style={gaya.judul}>
        {judul || 'Detail Segmen'}
        {panjang > 0 && <Text warna="redup">{` (${formatPanjang(panjang)})`}</Text>}
      </Text>
      {status || keterangan ? (
        <Text variant="keterangan" numberOfLines={1}>
          {status ? (
            <Text style={[gaya.tebal, { color: teksBerwarnaTema(warnaStatusOperasi(status), gelap) }]}>
              {status.toUpperCase()}
            </Text>
          ) : null}
          {status && keterangan ? ' · ' : ''}
          {keterangan}
        </Text>
      ) : null}
    </View>
  );
}

/** Opens the editor. Only those who manage the network see it, and it needs a connection. */
export function TombolUbah({ id }: { id: string }) {
  const { teks, latar, tepi } = oranye(useWarna());
  const terhubung = useTerhubung();
  const boleh = useAuth(({ user }) => !!user && AKSES_KELOLA_ASET_JTM.includes(user.role));
  if (!boleh) return null;
  return (
    <Chip
      label="Ubah"
      aria-label="Ubah line"
      aria-selected={undefined}
      Icon={Pencil}
      warna={teks}
      disabled={!terhubung}
      style={{ backgroundColor: latar, borderColor: tepi }}
      onPress={() => router.push({ pathname: '/aset-jtm/editor', params: { id } })}
    />
  );
}

export type TabSegmen = 'umum' | 'tiang' | 'riwayat';

interface BilahTabProps {
  tab: TabSegmen;
  onChange: (tab: TabSegmen) => void;
  /** Unknown until the full record has come. */
  jumlahTiang?: number;
}

export function BilahTab({ tab, onChange, jumlahTiang }: BilahTabProps) {
  const { aksen, garis, permukaan } = useWarna();
  const semua = [
    ['umum', 'Data Umum'],
    ['tiang', jumlahTiang === undefined ? 'Tiang' : `Tiang (${jumlahTiang})`],
    ['riwayat', 'Riwayat'],
  ] as const;
  return (
    <View role="tablist" style={[gaya.bilah, { backgroundColor: permukaan }]}>
      {semua.map(([key, label]) => (
        <Sentuh
          key={key}
          role="tab"
          aria-selected={key === tab}
          onPress={() => onChange(key)}
          style={[gaya.tab, { borderBottomColor: key === tab ? aksen : garis }]}
        >
          <Text variant="label" warna={key === tab ? 'aksen' : 'redup'} style={key === tab && gaya.tebal}>
            {label}
          </Text>
        </Sentuh>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  judul: { fontSize: fontSize.md, lineHeight: 21, fontWeight: '700' },
  tebal: { fontWeight: '700' },
  // Reaches up to the header, which is lower than the room that screens leave for two lines.
  bilah: { flexDirection: 'row', marginTop: TINGGI_BILAH - TINGGI_BILAH_DUA_BARIS },
  tab: { flex: 1, alignItems: 'center', justifyContent: 'center', borderBottomWidth: 2 },
});
