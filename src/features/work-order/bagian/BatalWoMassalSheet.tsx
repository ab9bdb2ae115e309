import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { KolomIsian } from '@/shared/ui/BingkaiKolom';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { IsianLembar } from '@/shared/ui/sheet/IsianLembar';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { batalkanWorkOrder, PANJANG_ALASAN } from '../akhiri';
import { catatDihentikan } from '../data/dihentikan';
import { segarkanWorkOrder } from '../kirim';
import { ringkasHasilMassal } from '../massal';
import type { ItemTugas } from '../tugas/item';

const KODE_TAMPIL = 3;

interface BatalWoMassalProps {
  visible: boolean;
  daftar: readonly ItemTugas[];
  onClose: () => void;
  /** At least one work order was cancelled. The sheet stays open for those that weren't, with the reason: give it just them. */
  onSelesai: (gagal: readonly ItemTugas[]) => void;
}

/** Cancels several work orders with one reason. */
export function BatalWoMassalSheet({ visible, daftar, onClose, onSelesai }: BatalWoMassalProps) {
  const queryClient = useQueryClient();
  const [alasan, setAlasan] = useState('');
  const [selesai, setSelesai] = useState(0);
  const { length } = daftar;
  const lain = length - KODE_TAMPIL;
  const kode = daftar.slice(0, KODE_TAMPIL).map((wo) => wo.kode);
  const cukup = alasan.trim().length >= PANJANG_ALASAN;

  const { sibuk, mulai } = useSatuPerSatu(async () => {
    if (!cukup || length === 0) return;
    Keyboard.dismiss();
    setSelesai(0);
    const hasil = await batalkanWorkOrder(daftar, alasan.trim(), setSelesai).finally(jagaLayar('batal-wo'));
    const dibatalkan = hasil.flatMap(({ ok, item }) => (ok ? item.id : []));
    const gagal = hasil.flatMap(({ ok, item }) => (ok ? [] : item));
    await catatDihentikan(dibatalkan, 'CANCELLED', queryClient);
    const { judul, pesan } = ringkasHasilMassal(hasil, {
      berhasil: 'WO dibatalkan',
      judulGagal: 'Tidak ada WO yang dibatalkan',
    });
    // Also after a failure: an answer may have been lost on its way.
    void segarkanWorkOrder(queryClient);
    if (gagal.length === 0) {
      setAlasan('');
      onClose();
    }
    showDialog(judul, pesan || 'Penerima sudah diberi tahu.');
    if (dibatalkan.length > 0) onSelesai(gagal);
  });

  function tutup(): void {
    if (sibuk) return;
    setAlasan('');
    onClose();
  }

  return (
    <BottomSheet visible={visible} onClose={tutup} keyboardAvoidance>
      <KepalaLembar judul={`Batalkan ${length} Work Order`} />
      <IsianLembar>
        <Text variant="isi" warna="sekunder">
          {`${kode.join(', ')}${lain > 0 ? ` +${lain} lainnya` : ''}. Penerima diberi tahu; WO dari temuan mengembalikan temuannya ke Open sehingga bisa ditugaskan lagi.`}
        </Text>
        <KolomIsian
          label="Alasan pembatalan"
          multiline
          value={alasan}
          onChangeText={setAlasan}
          editable={!sibuk}
          returnKeyType="done"
          submitBehavior="blurAndSubmit"
          placeholder="Mis. salah tim, sudah ditangani ULP lain"
        />
        {!cukup && (
          <Text variant="keterangan" warna="pendingTeks">
            Alasan wajib diisi (minimal 3 huruf).
          </Text>
        )}
      </IsianLembar>
      <View style={gaya.kaki}>
        <Tombol label="Kembali" rupa="garis" nada="netral" disabled={sibuk} onPress={tutup} style={gaya.tombol} />
        <Tombol
          label={sibuk ? `Membatalkan ${selesai}/${length}…` : `Batalkan ${length} WO`}
          nada="bahaya"
          sibuk={sibuk}
          disabled={!cukup}
          onPress={() => void mulai()}
          style={gaya.tombol}
        />
      </View>
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  kaki: { flexDirection: 'row', gap: spacing.md, paddingTop: spacing.lg, paddingHorizontal: spacing.xl },
  tombol: { flex: 1 },
});
