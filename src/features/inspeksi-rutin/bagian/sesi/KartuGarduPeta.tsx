import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';

import type { AsetGardu } from '@/features/gardu/rekaman';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

import { statusGarduSesi } from '../../aturan/peta';
import { useSudahDiinspeksi } from '../../data/gardu-diinspeksi';
import type { HasilInspeksi, Tier } from '../../rekaman';
import { warnaInspeksi } from '../../warna';

interface KartuGarduPetaProps {
  tier: Tier;
  gardu: AsetGardu;
  /** All results of the session. */
  hasil: readonly HasilInspeksi[];
  onTutup: () => void;
  onCatat: () => void;
}

/** The substation that was tapped on the session's map. */
export function KartuGarduPeta({ tier, gardu, hasil, onTutup, onCatat }: KartuGarduPetaProps) {
  const { teks, nada } = statusGarduSesi(hasil, gardu.id);
  const { kodeGardu, alamat, penyulang } = gardu;
  const warna = warnaInspeksi(useWarna());
  const sudahDiinspeksi = useSudahDiinspeksi(tier, gardu.id);
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.atas}>
        <View style={gaya.isi}>
          <Text variant="isi" numberOfLines={1}>
            <Text style={gaya.tebal}>{kodeGardu}</Text>
            {alamat ? `  ${alamat}` : ''}
          </Text>
          <Text variant="keterangan" numberOfLines={1}>
            <Text style={{ color: warna[nada] }}>{teks}</Text>
            {penyulang ? ` · ${penyulang}` : ''}
          </Text>
          {sudahDiinspeksi && (
            <Text variant="keterangan" style={{ color: warna.baik }}>
              Inspeksi Tier {tier} hari ini sudah tersimpan.
            </Text>
          )}
        </View>
        <TombolIkon label="Tutup" Icon={X} sisi={36} onPress={onTutup} />
      </View>
      <Tombol label="Inspeksi gardu" Icon={Plus} onPress={onCatat} />
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.md, padding: spacing.lg, boxShadow: BAYANGAN_MENGAMBANG },
  atas: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  isi: { flex: 1 },
  tebal: { fontWeight: '700' },
});
