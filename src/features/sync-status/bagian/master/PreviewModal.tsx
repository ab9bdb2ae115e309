import { FlashList } from '@shopify/flash-list';
import { useQuery } from '@tanstack/react-query';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { failureMessage } from '@/shared/monitoring/log';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { Kartu } from '@/shared/ui/Kartu';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { fmtBulat } from '@/shared/util/angka';

import { ambilBarisMaster, BATAS_PRATINJAU, teksNilai, type BarisMaster, type TabelMaster } from '../../data/master';
import { IkonTabel } from './BarisTabel';

const KOLOM_TERBANYAK = 5;
const NILAI_TERPANJANG = 60;

/** The first rows of a master table, as the replica holds them. */
export function PreviewModal({ table, onClose }: { table: TabelMaster; onClose: () => void }) {
  const { kanvas } = useWarna();
  const { top, bottom } = useSafeAreaInsets();
  const kueri = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: ['pratinjau-master', table.table],
    queryFn: () => ambilBarisMaster(table.table),
    retry: false,
    gcTime: 0,
  });
  const { data: rows, error, isFetching } = kueri;

  function isi(): ReactNode {
    if (rows) {
      return (
        <FlashList
          data={rows}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <KartuBaris row={item} labelColumn={table.labelColumn} />}
          contentContainerStyle={{ paddingBottom: bottom + spacing.xl }}
        />
      );
    }
    if (isFetching) return <KeadaanMemuat />;
    return (
      <KeadaanGagal judul="Data tidak terbaca" pesan={failureMessage(error)} onCobaLagi={() => void kueri.refetch()} />
    );
  }

  const terpotong = rows?.length === BATAS_PRATINJAU ? ` (max ${BATAS_PRATINJAU} tampil)` : '';
  const kiri = (
    <>
      <TombolIkon Icon={X} label="Tutup" style={gaya.tutup} onPress={onClose} />
      <IkonTabel tabel={table} />
    </>
  );
  return (
    <Modal animationType="slide" transparent onRequestClose={onClose}>
      <KolomAplikasi style={[gaya.layar, { paddingTop: top + spacing.xs, backgroundColor: kanvas }]}>
        <LayarHeader
          judul={table.title}
          subjudul={rows ? `${fmtBulat(rows.length)} row${terpotong}` : ''}
          kiri={kiri}
        />
        {isi()}
      </KolomAplikasi>
    </Modal>
  );
}

const potong = (teks: string) => (teks.length > NILAI_TERPANJANG ? `${teks.slice(0, NILAI_TERPANJANG)}…` : teks);

function KartuBaris({ row, labelColumn }: { row: BarisMaster; labelColumn: string }) {
  const kolom = Object.keys(row).filter((nama) => nama !== 'id' && nama !== labelColumn);
  return (
    <View style={gaya.sela}>
      <Kartu style={gaya.kartu}>
        <Text variant="subjudul">{teksNilai(row[labelColumn])}</Text>
        {kolom.slice(0, KOLOM_TERBANYAK).map((nama) => (
          <Text key={nama} variant="keterangan" warna="sekunderLembut" numberOfLines={1}>
            <Text style={gaya.nama}>{nama}:</Text> {potong(teksNilai(row[nama]))}
          </Text>
        ))}
      </Kartu>
    </View>
  );
}

const gaya = StyleSheet.create({
  layar: { pointerEvents: 'auto' },
  tutup: { marginHorizontal: -spacing.lg },
  sela: { paddingHorizontal: spacing.lg, paddingTop: spacing.md },
  kartu: { gap: 2, padding: spacing.lg },
  nama: { fontWeight: '600' },
});
