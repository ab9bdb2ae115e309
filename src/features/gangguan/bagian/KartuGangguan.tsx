import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { LaporanIdLabel } from '@/components/sync/LaporanIdLabel';
import { Lencana } from '@/shared/ui/Chip';
import { teksBerwarnaTema, warnaTransparan } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { jamWita } from '@/shared/util/wita';

import { bukaGangguan } from '../alamat';
import { namaLokasi } from '../aturan/dasar';
import { menungguEviden } from '../aturan/ringkas';
import type { BarisGangguan, KirimGangguan } from '../rekaman';
import { warnaKategori } from '../warna';

const AKSI = { catat: 'Catat', ubah: 'Ubah', batal: 'Batal' } as const;

/** Whether a queued change still waits, or was refused. */
export function LencanaKirim({ kirim }: { kirim: KirimGangguan | null }) {
  if (!kirim) return null;
  const ditolak = kirim.keadaan === 'gagal';
  return (
    <Lencana
      nada={ditolak ? 'bahaya' : 'pending'}
      Icon={ditolak ? CircleAlert : CloudOff}
      label={`${AKSI[kirim.aksi]}${ditolak ? ' ditolak server' : ' · menunggu kirim'}`}
      style={gaya.lencana}
    />
  );
}

export function ChipKategori({ kode, nama }: { kode: number; nama: string }) {
  const { gelap } = useWarna();
  const warna = warnaKategori(kode);
  return (
    <View style={[gaya.chip, { backgroundColor: warnaTransparan(warna, 0.1) }]}>
      <View style={[gaya.titik, { backgroundColor: warna }]} />
      <Text variant="label" numberOfLines={1} style={{ color: teksBerwarnaTema(warna, gelap) }}>
        {nama}
      </Text>
    </View>
  );
}

interface KartuGangguanProps {
  r: BarisGangguan;
  /** Instead of the time of day. */
  waktu?: string;
}

/** One outage of a list. A tap opens it. */
export const KartuGangguan = memo(function KartuGangguan({ r, waktu }: KartuGangguanProps) {
  const { kuning } = useWarna();
  const lokasi = namaLokasi(r);
  const jam = jamWita(r.waktuKejadian);
  const banyakFoto = r.fotoEvidenUrls.length + r.fotoTindakLanjutUrls.length;
  return (
    <KerangkaBaris label={`Gangguan ${r.kategoriNama} ${lokasi} jam ${jam}`} onPress={() => bukaGangguan(r.id)}>
      <LajurBaris kanan={<TeksKecil>{waktu ?? jam}</TeksKecil>}>
        <JudulBaris lanjutan={r.zona ? r.penyulang : null}>{r.zona || r.penyulang || lokasi || '—'}</JudulBaris>
      </LajurBaris>
      <View style={gaya.baris}>
        <TeksStatus label={r.kategoriNama} warna={warnaKategori(r.kategoriKode)} />
        <View style={gaya.sisa}>
          <TeksKecil>{r.indikasi.join(' · ')}</TeksKecil>
        </View>
        {menungguEviden(r) && <Text style={[gaya.eviden, { color: kuning[700] }]}>Menunggu eviden</Text>}
      </View>
      <LajurBaris kanan={r.lokal && <LaporanIdLabel pending style={gaya.nomor} />}>
        <TeksKecil>{gabungTeks(' · ', [r.ulp, r.segmen, banyakFoto > 0 && `${banyakFoto} foto`])}</TeksKecil>
      </LajurBaris>
      {(!r.lokal || r.kirim?.keadaan === 'gagal') && <LencanaKirim kirim={r.kirim} />}
    </KerangkaBaris>
  );
});

const gaya = StyleSheet.create({
  lencana: { alignSelf: 'flex-start' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: spacing.sm,
    paddingHorizontal: spacing.md,
    paddingVertical: 3,
    borderRadius: radius.pill,
  },
  titik: { width: 8, height: 8, borderRadius: 4 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  sisa: { flex: 1 },
  eviden: { fontSize: fontSize.hint, lineHeight: 16, fontWeight: '600' },
  nomor: { fontSize: fontSize.hint, lineHeight: 16 },
});
