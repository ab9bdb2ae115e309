import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAksi } from '@/components/detail/use-aksi';
import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { Centang } from '@/shared/ui/Centang';
import { hapticSuccess } from '@/shared/ui/haptics';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { IsianLembar } from '@/shared/ui/sheet/IsianLembar';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { periksaAlasanBatal } from '../../aturan/laporan';
import { batalLaporanGarduHp } from '../../kirim/simpan';
import type { DetailLaporanGardu } from '../../rekaman';
import { temuanUntukBatal } from '../../rincian';
import { BarisKabar } from './KartuUtama';

interface LembarBatalProps {
  detail: DetailLaporanGardu;
  visible: boolean;
  onClose: () => void;
  /** The cancellation is stored, and goes to the server by itself. */
  onDibatalkan: () => void;
}

/** Asks for the reason, and whether the open findings go too. A typed reason outlives the sheet. */
export function LembarBatal({ detail, visible, onClose, onDibatalkan }: LembarBatalProps) {
  const { merah } = useWarna();
  const { id, idLaporan } = detail.laporan;
  const { terbuka, adaTindakLanjut } = temuanUntukBatal(detail);
  const [alasan, setAlasan] = useState('');
  const [batalkanTemuan, setBatalkanTemuan] = useState(true);
  const [tampil, setTampil] = useState(visible);
  if (tampil !== visible) {
    setTampil(visible);
    if (visible) setBatalkanTemuan(true);
  }
  const { sibuk, galat, jalankanAman } = useAksi();
  const kurang = periksaAlasanBatal(alasan);

  async function konfirmasiBatal(): Promise<void> {
    const tersimpan = await jalankanAman(async () => {
      await batalLaporanGarduHp(id, alasan, batalkanTemuan);
      return true;
    });
    if (!tersimpan) return;
    hapticSuccess();
    setAlasan('');
    onDibatalkan();
  }

  return (
    <BottomSheet visible={visible} onClose={() => !sibuk && onClose()} keyboardAvoidance>
      <KepalaLembar
        awal={<TriangleAlert size={20} color={merah[700]} />}
        judul={`Batalkan ${idLaporan || 'laporan ini'}?`}
        keterangan="Laporan keluar dari rekap dan tetap tampil sebagai Dibatalkan. TL/Admin bisa memulihkannya di web."
      />
      <IsianLembar>
        {terbuka > 0 && (
          <Centang
            aktif={batalkanTemuan}
            label={`Batalkan juga ${terbuka} temuan Terbuka dari laporan ini`}
            disabled={sibuk}
            onPress={() => setBatalkanTemuan(!batalkanTemuan)}
          />
        )}
        {adaTindakLanjut && (
          <BarisKabar>Sebagian temuan sudah ditindaklanjuti — temuan itu tidak ikut dibatalkan.</BarisKabar>
        )}
        <KolomIsian
          aria-label="Alasan"
          multiline
          placeholder="Alasan (wajib) — mis. salah gardu, tercatat dua kali"
          value={alasan}
          onChangeText={setAlasan}
          editable={!sibuk}
          gayaTeks={gaya.masukan}
        />
        {alasan !== '' && kurang && <Text variant="keterangan">{kurang}</Text>}
      </IsianLembar>
      <View style={gaya.kaki}>
        {galat && <KotakPesan nada="bahaya" judul="Gagal membatalkan" pesan={galat} />}
        <Tombol
          label="Batalkan laporan"
          nada="bahaya"
          disabled={kurang !== null}
          sibuk={sibuk}
          onPress={() => void konfirmasiBatal()}
        />
      </View>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  masukan: { minHeight: 88 },
  kaki: { gap: spacing.lg, paddingTop: spacing.lg, paddingHorizontal: spacing.xl },
});
