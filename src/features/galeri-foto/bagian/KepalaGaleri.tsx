import Calendar from 'lucide-react-native/icons/calendar';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Download from 'lucide-react-native/icons/download';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import X from 'lucide-react-native/icons/x';
import { StyleSheet } from 'react-native';

import { TombolSegarkan } from '@/components/daftar/segar';
import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { LayarHeader } from '@/shared/ui/header/LayarHeader';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';

import { labelPeriodeGaleri, MODE_COLLAGE } from '../saringan';
import type { Galeri } from '../use-galeri';
import type { NamaLembar } from './LembarSaringan';

interface KepalaGaleriProps {
  galeri: Pick<Galeri, 'saringan' | 'cakupan' | 'keadaan' | 'foto' | 'total' | 'terpotong' | 'segar'>;
  onPilih: () => void;
  onLembar: (nama: NamaLembar) => void;
}

export function KepalaGaleri({ galeri, onPilih, onLembar }: KepalaGaleriProps) {
  const { saringan, cakupan, keadaan, foto, total, terpotong, segar } = galeri;
  const { kuning } = useWarna();
  const periode = labelPeriodeGaleri(saringan.period);
  // Without an answer nobody knows how many there are.
  const tanpaJawaban = foto.length === 0 && (keadaan === 'offline' || keadaan === 'gagal');
  const isi = gabungTeks(' · ', [!tanpaJawaban && `${total} foto`, periode]);
  const modulDipilih = saringan.modul.length > 0;
  return (
    <>
      <LayarHeader
        judul="Galeri Foto"
        subjudul={keadaan === 'memuat' ? 'Memuat…' : isi}
        aksi={
          foto.length > 0 && (
            <>
              <TombolSegarkan segar={segar} />
              <Tombol
                label="Pilih"
                aria-label="Pilih foto"
                Icon={CircleCheck}
                rupa="lembut"
                ukuran="kecil"
                onPress={onPilih}
              />
            </>
          )
        }
      />
      <GulirSamping contentContainerStyle={gaya.chip}>
        <Chip Icon={Calendar} label={periode} onPress={() => onLembar('period')} />
        <Chip
          Icon={SlidersHorizontal}
          label={modulDipilih ? `${cakupan.modul.length} modul` : 'Semua modul'}
          terpilih={modulDipilih}
          onPress={() => onLembar('modul')}
        />
        {cakupan.berkolase.length > 0 && (
          <Chip
            Icon={LayoutGrid}
            label={MODE_COLLAGE.find(({ key }) => key === saringan.collage)?.chip ?? 'Collage'}
            terpilih={saringan.collage !== 'tanpa'}
            onPress={() => onLembar('collage')}
          />
        )}
      </GulirSamping>
      {terpotong && (
        <Text variant="keterangan" style={[gaya.terpotong, { color: kuning[700] }]}>
          Data terlalu banyak untuk periode ini — sebagian foto lama belum ikut ditampilkan. Persempit periode untuk
          hasil lengkap.
        </Text>
      )}
    </>
  );
}

interface KepalaPilihanProps {
  jumlah: number;
  mengunduh: boolean;
  onBatal: () => void;
  onUnduh: () => void;
}

/** The header of selection mode. */
export function KepalaPilihan({ jumlah, mengunduh, onBatal, onUnduh }: KepalaPilihanProps) {
  const { abu, pudar } = useWarna();
  const kosong = jumlah === 0;
  return (
    <LayarHeader
      judul={`${jumlah} dipilih`}
      subjudul="Tekan foto untuk memilih"
      kiri={<TombolIkon Icon={X} label="Batal memilih" ukuranIkon={22} style={gaya.batal} onPress={onBatal} />}
      aksi={
        <Tombol
          label="Unduh"
          aria-label="Unduh foto terpilih"
          Icon={Download}
          ukuran="kecil"
          disabled={kosong || mengunduh}
          warna={kosong ? pudar : undefined}
          gayaMati={kosong ? { backgroundColor: abu[200] } : undefined}
          onPress={onUnduh}
        />
      }
    />
  );
}

const gaya = StyleSheet.create({
  chip: { gap: spacing.md, paddingHorizontal: spacing.xl, paddingTop: 2, paddingBottom: 10 },
  terpotong: { paddingHorizontal: spacing.xl, paddingBottom: 10 },
  // Takes as little room in the row as the back button that it stands in for.
  batal: { margin: -13 },
});
