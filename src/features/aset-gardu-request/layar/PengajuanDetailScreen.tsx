import { useQueryClient } from '@tanstack/react-query';
import { router } from 'expo-router';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CircleX from 'lucide-react-native/icons/circle-x';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ButirBilah } from '@/components/detail/ActionBar';
import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { GalatAksi } from '@/components/detail/GalatAksi';
import { InfoLaporanTabs } from '@/components/detail/InfoLaporanTabs';
import { KartuDetail, KisiData } from '@/components/detail/KartuDetail';
import { LayarDetail } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { MenuPojok, TombolMenu } from '@/components/detail/MoreMenu';
import { NoteModal } from '@/components/detail/NoteModal';
import { useAksi } from '@/components/detail/use-aksi';
import { CatatanPengaju, KabarSalinan } from '@/components/laporan/detail/KabarLaporan';
import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import { QK_GARDU } from '@/features/gardu/kunci';
import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { deleteLaporan } from '@/shared/laporan/hapus';
import { describeOwnAction } from '@/shared/laporan/pesan-aksi';
import { viaPembuatan } from '@/shared/laporan/rekaman';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useMasihDiSini } from '@/shared/ui/use-masih-di-sini';

import { extractNum, KELOMPOK_KOLOM, selBanding } from '../aturan/banding';
import { hakPengajuan } from '../aturan/hak';
import type { ModePengajuan } from '../aturan/model';
import { TANPA_KODE, teksTanggal } from '../aturan/rekap';
import { EvidenGrid } from '../bagian/EvidenGrid';
import { SelBandingData } from '../bagian/SelBandingData';
import { AlasanTolakPengajuan, PilStatusPengajuan } from '../bagian/StatusPengajuan';
import { useAsetGarduRequestDetail } from '../data';
import { buangFotoTertinggal } from '../form/foto-tertinggal';
import { alamatFormPengajuan, MODUL_BY_MODE, RAGAM_PENGAJUAN } from '../ragam';
import type { AsetGarduRequest } from '../rekaman';
import { setujuiPengajuan } from '../setujui';

type Bacaan = ReturnType<typeof useAsetGarduRequestDetail>;

interface PengajuanDetailProps {
  mode: ModePengajuan;
  id: string;
  judul?: string;
}

/** One request. Its submitter goes on with it from here, and an approver decides. */
export function AsetGarduRequestDetail({ mode, id, judul = RAGAM_PENGAJUAN[mode].judulDetail }: PengajuanDetailProps) {
  const bacaan = useAsetGarduRequestDetail(mode, id);
  return (
    <>
      <JudulLayar judul={judul} />
      {bacaan.data ? (
        <Halaman mode={mode} bacaan={bacaan} pengajuan={bacaan.data} />
      ) : (
        <LayarDetail>
          <BelumAda {...bacaan} />
        </LayarDetail>
      )}
    </>
  );
}

function BelumAda({ isLoading, error, refresh }: Bacaan) {
  if (isLoading) return <KeadaanMemuat pesan="Memuat pengajuan…" />;
  const pesan =
    error instanceof TidakTersediaError
      ? 'Pengajuan ini belum tersimpan di HP. Sambungkan internet untuk membukanya.'
      : normalizeError(error).message;
  return <KeadaanGagal judul="Pengajuan gagal dimuat" pesan={pesan} onCobaLagi={() => void refresh()} />;
}

interface HalamanProps {
  mode: ModePengajuan;
  bacaan: Bacaan;
  pengajuan: AsetGarduRequest;
}

function Halaman({ mode, bacaan, pengajuan }: HalamanProps) {
  const { id, status, payload, workflowHistory } = pengajuan;
  const user = useAuth((state) => state.user);
  const hak = hakPengajuan(pengajuan, { user, ...bacaan });
  const aksi = useAksiPengajuan(mode, pengajuan, bacaan);
  const titik = titikDiBumi(extractNum(payload, 'latitude'), extractNum(payload, 'longitude'));
  const kodeGardu = pengajuan.kodeGardu || TANPA_KODE;
  const buka = () => router.push(alamatFormPengajuan(mode, id));
  const bilah: (ButirBilah | false)[] = [
    hak.editDraf && { label: 'Edit Draft', Icon: Pencil, variant: 'primary', onPress: buka },
    hak.revisi && { label: 'Ajukan Revisi', Icon: Pencil, variant: 'primary', onPress: buka },
    hak.putuskan && { label: 'Tolak', Icon: CircleX, variant: 'danger', onPress: aksi.bukaTolak },
    hak.putuskan && {
      label: aksi.menyetujui ? 'Menyetujui…' : 'Setujui',
      Icon: CircleCheck,
      variant: 'success',
      onPress: aksi.tanyaSetujui,
    },
  ];
  return (
    <>
      <LayarDetail
        bilah={bilah.filter((satu) => satu !== false)}
        sibuk={aksi.sibuk}
        galat={aksi.galat ? <GalatAksi pesan={aksi.galat} onTutup={aksi.tutupGalat} /> : null}
        kanan={hak.hapus && <TombolMenu onPress={aksi.bukaMenu} />}
        segar={{ berjalan: false, mulai: bacaan.refresh }}
      >
        <KabarSalinan bacaan={bacaan} />
        <CatatanPengaju laporan={pengajuan} />
        <BelumTerkirim bacaan={bacaan} id={id} sebutan="Pengajuan" />
        <KartuDetail>
          <View style={gaya.kepala}>
            <Text variant="judul" role="heading" style={gaya.kode}>
              {kodeGardu}
            </Text>
            <PilStatusPengajuan status={status} />
          </View>
          <Text variant="keterangan">
            {[pengajuan.idRequest, pengajuan.submittedByName ?? pengajuan.submittedByEmail].filter(Boolean).join(' · ')}
          </Text>
        </KartuDetail>
        <AlasanTolakPengajuan pengajuan={pengajuan} />
        {KELOMPOK_KOLOM.map(({ judul, kolom }) => (
          <KartuDetail key={judul} judul={judul}>
            <KisiData>
              {kolom.map((satu) => (
                <SelBandingData
                  key={satu}
                  {...selBanding(satu, payload, mode === 'update' ? pengajuan.baseSnapshot : null)}
                />
              ))}
            </KisiData>
            {judul === 'Lokasi' && titik && (
              <LokasiDetail
                lat={titik.latitude}
                lng={titik.longitude}
                onBuka={() => void openInGoogleMaps(titik.latitude, titik.longitude)}
              />
            )}
          </KartuDetail>
        ))}
        <KartuDetail judul="Foto eviden">
          <EvidenGrid mode={mode} pengajuan={pengajuan} />
        </KartuDetail>
        <KartuDetail judul="Informasi pengajuan">
          <InfoLaporanTabs
            createdBy={pengajuan.submittedByName ?? pengajuan.submittedByEmail}
            createdAt={teksTanggal(pengajuan.createdAt)}
            updatedAt={teksTanggal(pengajuan.updatedAt)}
            via={viaPembuatan(workflowHistory)}
            history={workflowHistory}
          />
        </KartuDetail>
      </LayarDetail>
      {aksi.lembar}
    </>
  );
}

/** What can be done with a request, one thing at a time, with the sheets that this needs. */
function useAksiPengajuan(mode: ModePengajuan, pengajuan: AsetGarduRequest, { sudahTiada, refresh }: Bacaan) {
  const { id, idRequest: idLaporan, status, updatedAt, payload, workflowHistory } = pengajuan;
  const client = useQueryClient();
  const { sibuk, galat, tutupGalat, ...penjaga } = useAksi({ idLaporan, workflowHistory }, sudahTiada);
  const { jalankanAman, kabarkanHasil, kabarkanTerhapus } = penjaga;
  const [terbuka, setTerbuka] = useState<'tolak' | 'menu' | null>(null);
  const [menyetujui, setMenyetujui] = useState(false);
  const dilihat = { from: status, versi: updatedAt, isi: payload };
  // Once a colleague has approved the request, a rejection would be sent as its reopening.
  const [ditolak, setDitolak] = useState(dilihat);
  const sasaran = { modul: MODUL_BY_MODE[mode], laporanId: id };
  const { setujui } = RAGAM_PENGAJUAN[mode];
  const tutup = () => setTerbuka(null);
  const masihDiSini = useMasihDiSini();

  async function runApprove(): Promise<void> {
    setMenyetujui(true);
    const hasil = await jalankanAman(() => setujuiPengajuan(mode, pengajuan));
    setMenyetujui(false);
    // A refusal often means that somebody else was faster.
    if (!hasil) return void refresh();
    // The substation itself has changed as well.
    void client.invalidateQueries({ queryKey: QK_GARDU.semua });
    void refresh();
    kabarkanHasil(hasil, setujui.berhasil);
  }

  /** The sheet stays open with the reason until that has arrived. */
  async function runReject(note: string): Promise<void> {
    const hasil = await jalankanAman(() => runLaporanAction({ ...sasaran, action: 'reject', note, ...ditolak }));
    void refresh();
    if (!hasil) return;
    tutup();
    kabarkanHasil(hasil, 'Request ditolak. Pengaju bisa mengirim revisi.');
  }

  async function runDelete(): Promise<void> {
    const hasil = await jalankanAman(() =>
      deleteLaporan({ ...sasaran, versi: updatedAt }).catch((failure: unknown) => {
        // Whoever deletes from the menu may not see the message at the foot of the screen.
        if (masihDiSini()) showDialog('Gagal menghapus', describeOwnAction(failure));
        throw failure;
      }),
    );
    if (!hasil) return void refresh();
    void buangFotoTertinggal(id);
    const pesan =
      hasil.scope === 'local'
        ? 'Draf dibatalkan. Pengajuan ini belum pernah terkirim ke server.'
        : 'Request telah dihapus.';
    kabarkanTerhapus({ judul: 'Berhasil', pesan, daftar: RAGAM_PENGAJUAN[mode].daftar });
  }

  function confirmDelete(): void {
    tutup();
    showDialog('Hapus pengajuan ini?', 'Data dan fotonya ikut terhapus, dan tidak bisa dikembalikan.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void runDelete() },
    ]);
  }

  return {
    sibuk,
    galat,
    tutupGalat,
    menyetujui,
    bukaTolak: () => {
      tutupGalat();
      setDitolak(dilihat);
      setTerbuka('tolak');
    },
    bukaMenu: () => setTerbuka('menu'),
    tanyaSetujui: () =>
      showDialog(setujui.judul, setujui.pesan, [
        { label: 'Batal', kind: 'cancel' },
        { label: 'Ya, setujui', onPress: () => void runApprove() },
      ]),
    lembar: (
      <>
        <MenuPojok
          visible={terbuka === 'menu'}
          onClose={tutup}
          butir={[
            {
              label: sibuk ? 'Menghapus…' : 'Hapus Request',
              Icon: Trash2,
              nada: 'bahaya',
              disabled: sibuk,
              onPress: confirmDelete,
            },
          ]}
        />
        <NoteModal
          visible={terbuka === 'tolak'}
          title="Alasan Penolakan"
          petunjuk="Wajib diisi (minimal 5 karakter). Catatan ini akan dilihat pengaju supaya bisa memperbaiki request."
          placeholder="Contoh: Kode gardu tidak sesuai format standar..."
          required
          panjangMinimal={5}
          ingatTeks
          submitting={sibuk}
          galat={galat}
          tombolDiKaki="Tolak Request"
          onClose={tutup}
          onSubmit={(note) => void runReject(note)}
        />
      </>
    ),
  };
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  kode: { flex: 1 },
});
