import { router } from 'expo-router';
import Ban from 'lucide-react-native/icons/ban';
import Camera from 'lucide-react-native/icons/camera';
import Pencil from 'lucide-react-native/icons/pencil';
import SearchX from 'lucide-react-native/icons/search-x';
import { useMemo, useState } from 'react';

import type { ButirBilah } from '@/components/detail/ActionBar';
import { DeretUbin } from '@/components/detail/DeretUbin';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { LayarDetail } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { NoteModal } from '@/components/detail/NoteModal';
import { useAksi } from '@/components/detail/use-aksi';
import { SyncTray } from '@/components/sync/SyncTray';
import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { ubinDariHp } from '@/shared/laporan/antrean-rekaman';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { useOnline } from '@/shared/network/net';
import { hapticSuccess } from '@/shared/ui/haptics';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Text } from '@/shared/ui/Text';
import { Tombol } from '@/shared/ui/Tombol';
import { formatDateTime } from '@/shared/util/wita';

import { bukaUbahGangguan } from '../alamat';
import { GRUP_FOTO_GANGGUAN, LABEL_GRUP_FOTO_GANGGUAN, type GrupFotoGangguan } from '../aturan/dasar';
import { bolehPerbaiki, bolehUbah, pencatatanDitolak } from '../aturan/hak';
import { periksaAlasanBatal } from '../aturan/isian';
import { KartuKejadian, KartuTeknis } from '../bagian/KartuRincian';
import { useFotoAntreGangguan } from '../data/antrean';
import { useDetailGangguan, type BacaanGangguan } from '../data/detail';
import { MEDAN_FOTO } from '../form/isian';
import { batalGangguan } from '../kirim';
import type { BarisGangguan } from '../rekaman';

/** One outage, as the phone knows it. From here it is changed, completed or cancelled. */
export function DetailGangguanScreen({ id }: { id: string }) {
  const bacaan = useDetailGangguan(id);
  if (bacaan.baris) return <Halaman bacaan={bacaan} baris={bacaan.baris} />;
  return (
    <LayarDetail>
      <BelumAda {...bacaan} />
    </LayarDetail>
  );
}

function BelumAda({ memuat, tidakAda, galat, segarkan }: BacaanGangguan) {
  const online = useOnline();
  if (memuat) return <KeadaanMemuat pesan="Memuat kejadian…" />;
  if (tidakAda) return <KeadaanKosong Icon={SearchX} pesan="Kejadian tidak ditemukan atau di luar wilayah Anda." />;
  return (
    <KeadaanGagal
      judul="Kejadian gagal dimuat"
      pesan={
        online
          ? normalizeError(galat).message
          : 'Kejadian ini belum tersimpan di HP — sambungkan internet untuk membukanya.'
      }
      onCobaLagi={() => void segarkan()}
    />
  );
}

function Halaman({ bacaan, baris }: { bacaan: BacaanGangguan; baris: BarisGangguan }) {
  const { server, dariSalinan, segarkan } = bacaan;
  const user = useAuth((state) => state.user);
  const [membatalkan, setMembatalkan] = useState(false);
  const { id } = baris;
  const titik = titikTerpakai(baris.latitude, baris.longitude);
  const bilah = bolehUbah(baris, server?.bolehKelola, user) ? bilahAksi(baris, () => setMembatalkan(true)) : [];
  return (
    <>
      <LayarDetail
        judul={
          <JudulRekaman
            judul={baris.idLaporan || 'Gangguan Penyulang'}
            sementara="Detail Gangguan"
            keterangan={formatDateTime(baris.waktuKejadian) ?? ''}
          />
        }
        bilah={bilah}
        segar={{ berjalan: false, mulai: segarkan }}
      >
        {pencatatanDitolak(baris) && <Ditolak baris={baris} bisaDiperbaiki={bolehPerbaiki(baris, user)} />}
        <SyncTray laporanId={id}>
          {baris.status === 'DIBATALKAN' && (
            <KartuDetail judul="Kejadian dibatalkan" keterangan={formatDateTime(server?.dibatalkanAt) ?? undefined}>
              <Text variant="isi">{baris.alasanBatal ?? 'Tanpa keterangan.'}</Text>
            </KartuDetail>
          )}
          <KartuKejadian baris={baris} dariSalinan={dariSalinan} />
        </SyncTray>
        <KartuTeknis baris={baris} />
        <KartuFoto bacaan={bacaan} baris={baris} />
        {titik && (
          <KartuDetail judul="Titik penyebab">
            <LokasiDetail
              lat={titik.latitude}
              lng={titik.longitude}
              onBuka={() => void openInGoogleMaps(titik.latitude, titik.longitude)}
            />
          </KartuDetail>
        )}
      </LayarDetail>
      <LembarBatal
        id={id}
        visible={membatalkan}
        onClose={() => setMembatalkan(false)}
        onDibatalkan={() => {
          setMembatalkan(false);
          void segarkan();
        }}
      />
    </>
  );
}

/** The server has refused the new outage: it exists on this phone only, and stays here until somebody decides. */
function Ditolak({ baris: { id, kirim }, bisaDiperbaiki }: { baris: BarisGangguan; bisaDiperbaiki: boolean }) {
  return (
    <KotakPesan nada="bahaya" judul="Kejadian ditolak server" pesan={kirim?.pesan || 'Tanpa keterangan.'}>
      {bisaDiperbaiki && (
        <Tombol label="Perbaiki" Icon={Pencil} nada="bahaya" ukuran="kecil" onPress={() => bukaUbahGangguan(id)} />
      )}
      <Tombol
        label="Buka Status Sinkron"
        rupa="garis"
        nada="bahaya"
        ukuran="kecil"
        onPress={() => router.push('/sync-status')}
      />
    </KotakPesan>
  );
}

function KartuFoto({ bacaan, baris }: { bacaan: BacaanGangguan; baris: BarisGangguan }) {
  const antre = useFotoAntreGangguan(baris.id, bacaan);
  const grup = useMemo(() => {
    const milik = (nama: GrupFotoGangguan) => {
      const label = LABEL_GRUP_FOTO_GANGGUAN[nama];
      return [
        ...baris[MEDAN_FOTO[nama]].map((url) => ({ url, label, antre: false })),
        ...antre[nama].map((foto) => ubinDariHp(foto, label)),
      ];
    };
    return GRUP_FOTO_GANGGUAN.map((nama) => ({ nama, foto: milik(nama) }));
  }, [baris, antre]);
  const semua = useMemo(() => grup.flatMap(({ foto }) => foto), [grup]);
  return grup.map(({ nama, foto }) => (
    <KartuDetail key={nama} judul={LABEL_GRUP_FOTO_GANGGUAN[nama]} keterangan={`${foto.length} foto`}>
      {foto.length > 0 ? <DeretUbin foto={foto} semua={semua} /> : <Text variant="keterangan">Belum ada foto.</Text>}
    </KartuDetail>
  ));
}

function bilahAksi({ id, sumber }: BarisGangguan, onBatal: () => void): ButirBilah[] {
  const pelengkap = sumber === 'SPREADSHEET';
  return [
    { label: 'Batalkan', Icon: Ban, variant: 'danger', onPress: onBatal },
    {
      label: pelengkap ? 'Tambah Eviden' : 'Ubah',
      Icon: pelengkap ? Camera : Pencil,
      variant: 'primary',
      onPress: () => bukaUbahGangguan(id),
    },
  ];
}

interface LembarBatalProps {
  id: string;
  visible: boolean;
  onClose: () => void;
  /** The cancellation is stored, and goes to the server by itself. */
  onDibatalkan: () => void;
}

function LembarBatal({ id, visible, onClose, onDibatalkan }: LembarBatalProps) {
  const { sibuk, galat, tutupGalat, jalankanAman } = useAksi();
  const [kurang, setKurang] = useState<string | null>(null);

  async function konfirmasiBatal(alasan: string): Promise<void> {
    const pesan = periksaAlasanBatal(alasan);
    tutupGalat();
    setKurang(pesan && `Belum bisa dibatalkan: ${pesan}`);
    if (pesan) return;
    const tersimpan = await jalankanAman(async () => {
      await batalGangguan(id, alasan);
      return true;
    });
    if (!tersimpan) return;
    hapticSuccess();
    onDibatalkan();
  }

  return (
    <NoteModal
      visible={visible}
      title="Batalkan kejadian ini?"
      petunjuk="Kejadian ini tidak akan dihitung lagi di rekap. Datanya tetap tersimpan."
      placeholder="Alasan (wajib) — mis. tercatat dua kali"
      required={false}
      ingatTeks
      submitting={sibuk}
      galat={kurang ?? galat}
      tombolDiKaki="Batalkan kejadian"
      labelBatal="Kembali"
      onClose={onClose}
      onSubmit={(alasan) => void konfirmasiBatal(alasan)}
    />
  );
}
