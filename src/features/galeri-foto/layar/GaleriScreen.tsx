import ImageOff from 'lucide-react-native/icons/image-off';
import Images from 'lucide-react-native/icons/images';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useState, type ReactElement } from 'react';

import { EmptyState } from '@/components/daftar/EmptyState';
import { JarakKaca, LayarKaca } from '@/components/daftar/LayarKaca';
import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import { hapticMedium } from '@/shared/ui/haptics';
import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { useTombolKembali } from '@/shared/ui/use-tombol-kembali';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { balikPilihan, teksFoto } from '../aturan';
import { BilahUnduh } from '../bagian/BilahUnduh';
import { KepalaGaleri, KepalaPilihan } from '../bagian/KepalaGaleri';
import { KisiGaleri } from '../bagian/KisiGaleri';
import { LembarSaringan, type NamaLembar } from '../bagian/LembarSaringan';
import { galeriFotoUrl } from '../data';
import { labelPeriodeGaleri, type SaringanGaleri } from '../saringan';
import { useGaleri, type Galeri } from '../use-galeri';
import { useUnduhan } from '../use-unduhan';

/** The photos of work reports by date, to look at and to save to the phone's album. */
export function GaleriScreen() {
  const galeri = useGaleri();
  const { foto, saringan, cakupan } = galeri;
  const [lembar, setLembar] = useState<NamaLembar | null>(null);
  // The viewer keeps the photos with which it was opened. A list that is read again meanwhile would move another one into view.
  const [dilihat, setDilihat] = useState<{ images: LightboxImage[]; index: number } | null>(null);
  // Null outside selection mode.
  const [terpilih, setTerpilih] = useState<ReadonlySet<string> | null>(null);
  const selesaiMemilih = () => setTerpilih(null);
  useTombolKembali(terpilih !== null, selesaiMemilih);
  // The report of a selected photo may have been deleted since.
  const fotoTerpilih = foto.filter(({ id }) => terpilih?.has(id));
  // What failed, or was cancelled before its turn, stays chosen for another try.
  const { progress, jalankanUnduh, batal } = useUnduhan((tersimpan) =>
    setTerpilih((lama) => {
      const sisa = [...(lama ?? [])].filter((id) => !tersimpan.includes(id));
      return sisa.length > 0 ? new Set(sisa) : null;
    }),
  );

  const onBalik = (ids: readonly string[]) => setTerpilih((lama) => lama && balikPilihan(lama, ids));
  const onKetuk = useFungsiStabil((id: string) => {
    if (terpilih) return onBalik([id]);
    const images = foto.map((satu) => ({ url: galeriFotoUrl(satu), ...teksFoto(satu) }));
    setDilihat({ images, index: foto.findIndex((satu) => satu.id === id) });
  });
  const onTekanLama = useFungsiStabil((id: string) => {
    if (terpilih) return;
    hapticMedium();
    setTerpilih(new Set([id]));
  });
  function onUbah(ubahan: Partial<SaringanGaleri>): void {
    galeri.ubahSaringan(ubahan);
    selesaiMemilih();
  }

  const header = terpilih ? (
    <KepalaPilihan
      jumlah={fotoTerpilih.length}
      mengunduh={progress !== null}
      onBatal={selesaiMemilih}
      onUnduh={() => void jalankanUnduh(fotoTerpilih)}
    />
  ) : (
    <KepalaGaleri galeri={galeri} onPilih={() => setTerpilih(new Set())} onLembar={setLembar} />
  );

  return (
    <LayarKaca header={header} latar={useWarna().permukaan}>
      <StatusBarTema />
      <JarakKaca>
        <Isi galeri={galeri} onUbahCollage={() => setLembar('collage')}>
          {/* Other filters give another list, which starts at its top. */}
          <KisiGaleri
            key={JSON.stringify(saringan)}
            galeri={galeri}
            terpilih={terpilih}
            onBalik={onBalik}
            onKetuk={onKetuk}
            onTekanLama={onTekanLama}
          />
        </Isi>
      </JarakKaca>
      {progress && <BilahUnduh progress={progress} onBatal={batal} />}
      <LembarSaringan
        terbuka={lembar}
        onClose={() => setLembar(null)}
        saringan={saringan}
        cakupan={cakupan}
        onUbah={onUbah}
      />
      <PhotoLightbox
        visible={dilihat !== null}
        images={dilihat?.images ?? []}
        initialIndex={dilihat?.index ?? 0}
        onClose={() => setDilihat(null)}
      />
    </LayarKaca>
  );
}

interface IsiProps {
  galeri: Pick<Galeri, 'keadaan' | 'saringan' | 'segar'>;
  onUbahCollage: () => void;
  /** The grid. */
  children: ReactElement;
}

function Isi({ galeri: { keadaan, saringan, segar }, onUbahCollage, children }: IsiProps) {
  switch (keadaan) {
    case 'berisi':
      return children;
    case 'memuat':
      return <KeadaanMemuat />;
    case 'offline':
      return (
        <EmptyState
          Icon={WifiOff}
          title="Galeri butuh koneksi"
          subtitle="Foto laporan tidak disimpan di perangkat, jadi galeri hanya bisa dibuka saat online."
        />
      );
    case 'tanpa-collage':
      return (
        <EmptyState
          Icon={LayoutGrid}
          title="Modul ini tidak punya collage"
          subtitle="Collage hanya ada di Eksekusi ROW, Eksekusi P0, dan Penebangan Ekstra. Ubah pilihan modul, atau ganti mode collage."
          actionLabel="Ubah mode collage"
          onAction={onUbahCollage}
        />
      );
    case 'gagal':
      return (
        <EmptyState
          variant="error"
          Icon={ImageOff}
          title="Gagal memuat galeri"
          subtitle="Periksa koneksi lalu coba lagi."
          actionLabel="Coba lagi"
          onAction={() => void segar.mulai()}
        />
      );
    case 'kosong': {
      const periode = labelPeriodeGaleri(saringan.period).toLowerCase();
      return (
        <EmptyState
          Icon={Images}
          title="Belum ada foto"
          subtitle={`Tidak ada foto pekerjaan pada ${periode}. Coba ubah periode atau pilihan modul.`}
        />
      );
    }
    default:
      return keadaan satisfies never;
  }
}
