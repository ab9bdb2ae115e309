import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import FileText from 'lucide-react-native/icons/file-text';
import Images from 'lucide-react-native/icons/images';
import Share2 from 'lucide-react-native/icons/share-2';
import { StyleSheet, View } from 'react-native';

import { sharing } from '@/platform/sharing';
import type { JenisBagikan } from '@/shared/laporan/bagikan/bahan';
import { NAMA_APLIKASI } from '@/shared/laporan/bagikan/kirim';
import { BarisItem } from '@/shared/ui/BarisItem';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { JUDUL_BAGIKAN, useBagikanWa, type BagikanWa } from './use-bagikan-wa';

interface TombolBagikanWaProps {
  jenis: JenisBagikan;
  id: string;
  /** False while the server doesn't have the record: then there is no button. */
  siap?: boolean;
  /** The ids of the records within it that the message also tells of, such as a patrol's results. */
  bagian?: readonly string[];
  warna?: string;
}

/** In a detail's header: shares the record's text and photos to WhatsApp. */
export function TombolBagikanWa({ jenis, id, siap = true, bagian, warna }: TombolBagikanWaProps) {
  const { teks } = useWarna();
  const bagikan = useBagikanWa(jenis, id, bagian);
  const { tahap, bahan, selesai, mulai, tutup } = bagikan;
  if (!siap || !id || !sharing.isAvailable()) return null;
  return (
    <>
      <TombolIkon
        Icon={Share2}
        label={JUDUL_BAGIKAN}
        sisi={36}
        warna={warna ?? teks}
        sibuk={tahap === 'memuat'}
        disabled={tahap !== 'diam'}
        onPress={mulai}
      />
      <BottomSheet
        visible={tahap === 'pilih' || tahap === 'siapkan'}
        onClose={tutup}
        borderRadius={20}
        dragToClose={tahap === 'siapkan' ? 'off' : 'grabber'}
      >
        <KepalaLembar judul={JUDUL_BAGIKAN} style={gaya.kepala} />
        <View style={gaya.isi}>
          {/* The stage doesn't decide this, so that the progress stays while the sheet slides away. */}
          {selesai === null ? <Pilihan {...bagikan} /> : <Kemajuan selesai={selesai} total={bahan.foto.length} />}
          <Tombol rupa="lembut" nada="netral" label="Batal" onPress={tutup} style={gaya.batal} />
        </View>
      </BottomSheet>
    </>
  );
}

function Pilihan({ bahan, kurang, aplikasi: [dipilih, lainnya], pilih, gantiAplikasi }: BagikanWa) {
  const jumlah = bahan.foto.length;
  // Its photos may only be among what is missing.
  const tanpaFoto = kurang === '' ? 'Data ini tidak punya foto' : undefined;
  return (
    <>
      <Text variant="isi" warna="redup">
        {dipilih
          ? 'Chat atau grup tujuan dipilih di WhatsApp.'
          : 'WhatsApp tidak ditemukan — pilih aplikasinya di lembar bagikan.'}
      </Text>
      {kurang !== '' && <KotakPesan nada="pending" pesan={kurang} style={gaya.kurang} />}
      <View style={gaya.pilihan}>
        {jumlah > 0 && (
          <BarisItem
            Icon={Images}
            judul={`Teks + ${jumlah} foto`}
            keterangan="Foto diunduh dulu ke HP, lalu dikirim bersama teksnya"
            onPress={() => pilih('foto')}
          />
        )}
        <BarisItem
          Icon={FileText}
          judul="Teks saja"
          keterangan={jumlah > 0 ? 'Tanpa foto — hemat kuota' : tanpaFoto}
          onPress={() => pilih('teks')}
        />
        {dipilih && lainnya && (
          <BarisItem
            Icon={ArrowLeftRight}
            nada="netral"
            judul={`Kirim lewat ${NAMA_APLIKASI[dipilih]}`}
            keterangan={`Ketuk untuk memakai ${NAMA_APLIKASI[lainnya]}`}
            ujung={null}
            onPress={gantiAplikasi}
          />
        )}
      </View>
    </>
  );
}

function Kemajuan({ selesai, total }: { selesai: number; total: number }) {
  return (
    <>
      <Text variant="isi" warna="redup">{`Menyiapkan foto ${selesai}/${total}…`}</Text>
      <BilahKemajuan bagian={selesai / total} style={gaya.bilah} />
    </>
  );
}

const gaya = StyleSheet.create({
  kepala: { paddingBottom: spacing.xs },
  isi: { gap: spacing.xs, paddingHorizontal: spacing.xl },
  pilihan: { marginHorizontal: -spacing.xl, marginTop: spacing.xs },
  kurang: { marginTop: spacing.md },
  bilah: { marginVertical: spacing.lg },
  batal: { marginTop: spacing.md },
});
