import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';

import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import { barisKartu, labelPadam, lamaHari, rapikanNama } from '../aturan';
import { tanggalPanjang } from '../kalender';
import type { RencanaKerja } from '../rekaman';
import { warnaPekerjaan } from '../warna';

function teksTanggal(rencana: RencanaKerja): string {
  const { tanggalMulai, tanggalSelesai } = rencana;
  const akhir = tanggalSelesai === tanggalMulai ? '' : ` – ${tanggalPanjang(tanggalSelesai)}`;
  return `${tanggalPanjang(tanggalMulai)}${akhir} · ${lamaHari(rencana)} hari`;
}

const teksWilayahDetail = ({ up3, up3Key, ulp, ulpKey }: RencanaKerja): string =>
  rapikanNama(gabungTeks(' · ', [up3 ?? up3Key, ulp ?? ulpKey])) || '—';

interface DetailRencanaProps {
  rencana: RencanaKerja;
  onTutup: () => void;
  /** Only for those who may write plans. */
  kelola: { onUbah: () => void; onHapus: () => void; menghapus: boolean } | null;
}

/** The whole of a plan, in a sheet. */
export function DetailRencana({ rencana, onTutup, kelola }: DetailRencanaProps) {
  const { kode, createdByName, pekerjaan, tim, statusPadam, penyulang, zona, segmen, task, keterangan } = rencana;
  const { kuning } = useWarna();
  const selalu = [
    ['Tanggal', teksTanggal(rencana)],
    ['Pekerjaan', rapikanNama(pekerjaan)],
    ['Tim', rapikanNama(tim)],
    ['Status padam', labelPadam(statusPadam)],
    ['Wilayah', teksWilayahDetail(rencana)],
  ] as const;
  const bilaAda = [
    ['Penyulang', penyulang],
    ['Zona', zona],
    ['Segmen', segmen],
    ['Task', task],
    ['Keterangan', keterangan],
  ].filter(([, nilai]) => nilai !== '');
  return (
    <>
      <KepalaLembar
        judul={barisKartu(rencana).atas}
        keterangan={createdByName ? `${kode} · disusun ${createdByName}` : kode}
        awal={<View style={[gaya.titik, { backgroundColor: warnaPekerjaan(pekerjaan) }]} />}
        onTutup={onTutup}
        labelTutup="Tutup detail"
      />
      <SheetScrollView contentContainerStyle={gaya.isi}>
        {[...selalu, ...bilaAda].map(([label, nilai]) => (
          <View key={label} style={gaya.baris}>
            <Text variant="label" warna="redup" style={gaya.label}>
              {label}
            </Text>
            <Text
              variant="isi"
              style={[
                gaya.nilai,
                label === 'Status padam' && statusPadam === 'PADAM' && [gaya.tegas, { color: kuning[700] }],
              ]}
            >
              {nilai}
            </Text>
          </View>
        ))}
        {kelola && (
          <View style={gaya.tombol}>
            <Tombol
              label="Hapus"
              Icon={Trash2}
              rupa="garis"
              nada="bahaya"
              disabled={kelola.menghapus}
              onPress={kelola.onHapus}
              style={gaya.hapus}
            />
            <Tombol label="Ubah" Icon={Pencil} onPress={kelola.onUbah} style={gaya.ubah} />
          </View>
        )}
      </SheetScrollView>
    </>
  );
}

const gaya = StyleSheet.create({
  titik: { width: 12, height: 12, borderRadius: radius.pill },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl, paddingBottom: spacing.xl },
  baris: { flexDirection: 'row', gap: spacing.lg },
  label: { width: 104 },
  nilai: { flex: 1 },
  tegas: { fontWeight: '700' },
  tombol: { flexDirection: 'row', gap: spacing.lg, marginTop: spacing.lg },
  hapus: { flex: 1 },
  ubah: { flex: 2 },
});
