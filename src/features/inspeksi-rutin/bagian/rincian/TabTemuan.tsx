import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ImageIcon from 'lucide-react-native/icons/image';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JudulBaris, KerangkaBaris, LajurBaris, TeksBaris, TeksKecil, TeksStatus } from '@/components/daftar/Baris';
import { DeretStatistik } from '@/components/dasbor/DeretStatistik';
import { KartuBaris } from '@/components/dasbor/KartuBaris';
import { CachedImage } from '@/components/foto/CachedImage';
import { labelStatusTemuan } from '@/features/temuan/status';
import { kelompokkan } from '@/shared/dashboard/kelompok';
import { buildFotoTemuanUrl, PHOTO_WIDTH } from '@/shared/foto/alamat';
import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';
import { namaRapi } from '@/shared/util/nama-rapi';
import { gabungTeks, labelNilai } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { TemuanRincian } from '../../rekaman-rincian';
import { CatatanTerpotong, Kosong } from './Kosong';

const HALAMAN_TEMUAN = 100;
const MAKS_SEL = 4;

/** Two statuses may share one. */
const labelStatus = ({ status }: TemuanRincian) => labelNilai(labelStatusTemuan(status));

interface TabTemuanProps {
  temuan: readonly TemuanRincian[];
  /** The server has left out some findings. */
  terpotong: boolean;
  onBuka: (id: string) => void;
}

/** The findings that the patrols of a feeder have raised. */
export function TabTemuan({ temuan, terpotong, onBuka }: TabTemuanProps) {
  const [dipilih, setDipilih] = useState<string | null>(null);
  const [banyak, setBanyak] = useState(HALAMAN_TEMUAN);
  const golongan = useMemo(() => kelompokkan(temuan, labelStatus, []), [temuan]);
  if (temuan.length === 0) {
    return (
      <>
        <Kosong judul="Tidak ada temuan" keterangan="Belum ada temuan dari inspeksi di periode ini." />
        {terpotong && <CatatanTerpotong />}
      </>
    );
  }

  // A label that a refresh has taken away no longer filters.
  const saring = golongan.some(({ label }) => label === dipilih) ? dipilih : null;
  const tersaring = saring === null ? temuan : temuan.filter((satu) => labelStatus(satu) === saring);
  const sisa = tersaring.length - banyak;
  return (
    <>
      <DeretStatistik
        sel={golongan.slice(0, MAKS_SEL).map(({ label, jumlah: nilai }) => ({
          label,
          nilai: fmtAngka(nilai),
          aktif: label === saring,
          onPress: () => setDipilih(label === saring ? null : label),
        }))}
      />
      <KartuBaris rows={tersaring.slice(0, banyak)} kunci={({ id }) => id}>
        {(satu) => <BarisTemuan t={satu} onBuka={onBuka} />}
      </KartuBaris>
      {sisa > 0 && (
        <Tombol
          label={`Tampilkan ${Math.min(HALAMAN_TEMUAN, sisa)} lagi (${sisa} tersisa)`}
          rupa="garis"
          nada="netral"
          onPress={() => setBanyak(banyak + HALAMAN_TEMUAN)}
        />
      )}
      {terpotong && <CatatanTerpotong />}
    </>
  );
}

function BarisTemuan({ t, onBuka }: { t: TemuanRincian; onBuka: (id: string) => void }) {
  const { slate, pudar } = useWarna();
  const tempat = t.kodeGardu ?? namaRapi(t.segmen);
  return (
    <KerangkaBaris foto={<FotoTemuan t={t} />} onPress={() => onBuka(t.id)}>
      <LajurBaris kanan={<ChevronRight size={16} color={pudar} />}>
        <JudulBaris>{t.jenis.join(', ') || t.deskripsi || 'Temuan'}</JudulBaris>
        <View style={gaya.status}>
          <TeksStatus label={labelStatus(t)} warna={STATUS_TEMUAN_COLOR[t.status] ?? slate[500]} />
          <View style={gaya.isi}>
            <TeksBaris>
              {gabungTeks(' · ', [tempat, t.tanggalInspeksi && formatTanggalLengkap(t.tanggalInspeksi)])}
            </TeksBaris>
          </View>
        </View>
        <TeksKecil>{t.idLaporan}</TeksKecil>
      </LajurBaris>
    </KerangkaBaris>
  );
}

/** The finding's first photo. The icon under it shows while there is none. */
function FotoTemuan({ t }: { t: TemuanRincian }) {
  const { abu, pudar } = useWarna();
  const opsi = { grup: 'kondisi', width: PHOTO_WIDTH.LIST, version: t.updatedAt ?? undefined };
  return (
    <View style={[gaya.foto, { backgroundColor: abu[100] }]}>
      <ImageIcon size={18} color={pudar} />
      {t.jumlahFoto !== 0 && <CachedImage uri={buildFotoTemuanUrl(t.id, 0, opsi)} style={gaya.gambar} />}
    </View>
  );
}

const gaya = StyleSheet.create({
  foto: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderRadius: radius.md,
  },
  gambar: { position: 'absolute', width: '100%', height: '100%', backgroundColor: 'transparent' },
  status: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  isi: { flex: 1 },
});
