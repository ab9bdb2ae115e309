import CloudDownload from 'lucide-react-native/icons/cloud-download';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { useTawaranPetaOffline, type TawaranPetaOffline } from '../../siap-offline/tawaran-peta';
import { warnaFokusTema } from '../../warna';
import { KacaFokus } from './KacaFokus';

function teksTawaran({ mengunduh, persen, galat, ukuranMb }: TawaranPetaOffline): string {
  if (mengunduh) return `Mengunduh peta… ${persen ?? 0}%`;
  if (galat) return `Gagal mengunduh: ${galat}`;
  const ukuran = ukuranMb ? ` (±${ukuranMb} MB)` : '';
  return `Tanpa sinyal, latar peta akan kosong. Unduh peta wilayah sekali${ukuran}, pakai Wi-Fi bila ada.`;
}

/** Offers the map of the user's area for work without a signal, until there is one or the user has put it off. */
export const KartuPetaOffline = memo(function KartuPetaOffline() {
  const palet = useWarna();
  const { biru } = warnaFokusTema(palet);
  const tawaran = useTawaranPetaOffline();
  if (!tawaran.tampil) return null;
  return (
    // Opaque, because the names on the map would run through the text.
    <KacaFokus style={[gaya.kartu, { borderColor: biru, backgroundColor: palet.permukaan }]}>
      {/* By itself a browser would draw it below the glass. */}
      <View>
        <CloudDownload size={22} color={biru} />
      </View>
      <View style={gaya.isi}>
        <Text variant="subjudul">Peta wilayah belum tersimpan</Text>
        <Text variant="keterangan">{teksTawaran(tawaran)}</Text>
        {!tawaran.mengunduh && (
          <View style={gaya.tombol}>
            <Tombol ukuran="kecil" label="Unduh peta wilayah" onPress={() => void tawaran.unduh()} />
            <Tombol ukuran="kecil" rupa="polos" nada="netral" label="Nanti" onPress={tawaran.nanti} />
          </View>
        )}
      </View>
    </KacaFokus>
  );
});

const gaya = StyleSheet.create({
  kartu: { flexDirection: 'row', gap: spacing.lg, padding: spacing.lg, borderWidth: 2 },
  isi: { flex: 1, gap: spacing.xs },
  tombol: { flexDirection: 'row', gap: spacing.md, marginTop: spacing.xs },
});
