/*
 * Shows the map offered by the server beside the one on the device, with the buttons to download,
 * renew or delete it. The hooks behind status and download are run by the parent, which is why a
 * download can outlive the closed dialog. status decides which panels and buttons appear, and
 * download supplies the progress and the error. Downloading and deleting both end with
 * refetchLocal, since the device panel and the button labels depend on what that reads.
 */
import Download from 'lucide-react-native/icons/download';
import MapIcon from 'lucide-react-native/icons/map';
import { StyleSheet, View } from 'react-native';

import type { BundelServer, OfflineMapMeta } from '@/shared/map/offline/bundel';
import type { useOfflineMapDownload, useOfflineMapStatus } from '@/shared/map/offline/bundel-hooks';
import type { OfflineMapProgress } from '@/shared/map/offline/bundel-pasang';
import { UbinIkon } from '@/shared/ui/BarisItem';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { formatTanggalId } from '@/shared/ui/format-tanggal';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Modal } from '@/shared/ui/Modal';
import { SentuhDiLuar } from '@/shared/ui/SentuhDiLuar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { TIRAI_DIALOG } from '@/shared/ui/warna';
import { fmtBulat } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';
import { formatUkuran } from '@/shared/util/ukuran-berkas';

import { kabarTanpaPeta } from '../aturan';

/**
 * status and download are typed by the hooks' return values, so a change in either hook reaches
 * this component through the type checker.
 */
interface OfflineMapModalProps {
  visible: boolean;
  onClose: () => void;
  status: ReturnType<typeof useOfflineMapStatus>;
  download: ReturnType<typeof useOfflineMapDownload>;
}

/** Downloads, renews or removes the unit's offline map. The back key closes it at any time, and a download goes on. */
export function OfflineMapModal({ visible, onClose, status, download }: OfflineMapModalProps) {
  const { server, local, needsUpdate, refetchLocal } = status;
  const { progress, downloading, error } = download;

  async function unduh(): Promise<void> {
    // The download button depends on needsUpdate and not on server, so the check is needed here as
    // well. It also narrows the type for start.
    if (!server) return;
    await download.start(server);
    // Has to wait for start to finish. Read any earlier, the local data would still describe the
    // device as it was before the download.
    await refetchLocal();
  }

  // Nothing is deleted until the destructive button is pressed. The local data is read again only
  // after clear has resolved, so the device panel doesn't vanish ahead of the files.
  function hapus(): void {
    showDialog('Hapus peta offline?', 'Storage yang dipakai akan dikembalikan.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void download.clear().then(() => refetchLocal()) },
    ]);
  }

  // needsUpdate decides whether this button is there at all, and local only picks its word:
  // without a map on the device it offers a first download, with an outdated one an update.
  const labelUnduh = local ? 'Update' : 'Unduh';
  // While a download runs, a tap outside the card is ignored, the delete button is disabled and
  // the close button is taken away, which leaves the back key as the way out. A stray tap
  // therefore can't hide the progress.
  return (
    <Modal visible={visible} transparent animationType="fade" onRequestClose={onClose}>
      <View style={gaya.tirai}>
        <SentuhDiLuar disabled={downloading} onSentuh={onClose} />
        <Kartu style={gaya.kartu}>
          <View style={gaya.baris}>
            <UbinIkon Icon={MapIcon} sisi={44} />
            <View style={gaya.lentur}>
              <Text variant="judul" role="heading">
                Peta Offline
              </Text>
              <Text variant="keterangan">Bundle peta untuk dipakai tanpa koneksi</Text>
            </View>
          </View>
          {server ? <DiServer bundel={server} /> : <KotakPesan nada="pending" pesan={kabarTanpaPeta(status)} />}
          {local && <DiPerangkat bundel={local} lama={needsUpdate} />}
          {progress && <Kemajuan progress={progress} />}
          {error !== null && <KotakPesan nada="bahaya" pesan={error} />}
          <View style={gaya.kaki}>
            {local && (
              <Tombol
                rupa="lembut"
                nada="bahaya"
                label="Hapus"
                disabled={downloading}
                onPress={hapus}
                style={gaya.tombol}
              />
            )}
            {needsUpdate && (
              <Tombol
                Icon={Download}
                label={downloading ? 'Mengunduh…' : labelUnduh}
                sibuk={downloading}
                onPress={unduh}
                style={[gaya.tombol, downloading && gaya.pudar]}
              />
            )}
            {!downloading && <Tombol rupa="lembut" nada="netral" label="Tutup" onPress={onClose} style={gaya.tombol} />}
          </View>
        </Kartu>
      </View>
    </Modal>
  );
}

function DiServer({ bundel }: { bundel: BundelServer }) {
  const { permukaanMuda, garis } = useWarna();
  // The two unit names are joined with a dot between them. If the result is empty, the line is
  // left out, so the panel shows no blank row.
  const unit = gabungTeks(' · ', [bundel.up3, bundel.ulp]);
  return (
    <View style={[gaya.panel, { backgroundColor: permukaanMuda, borderColor: garis }]}>
      <Text variant="rubrik">DI SERVER</Text>
      <Text variant="subjudul">{bundel.label}</Text>
      {unit !== '' && <Text variant="keterangan">{unit}</Text>}
      <Text variant="keterangan">{`${formatUkuran(bundel.sizeBytes)} · zoom ${bundel.zoomMin}–${bundel.zoomMax}`}</Text>
    </View>
  );
}

function DiPerangkat({ bundel, lama }: { bundel: OfflineMapMeta; lama: boolean }) {
  // One flag selects the whole colour scale: yellow for an outdated map and green for a current
  // one. Background and border are steps 50 and 200 of that same scale, so they can't drift apart.
  const skala = useWarna()[lama ? 'kuning' : 'hijau'];
  return (
    <View style={[gaya.panel, { backgroundColor: skala[50], borderColor: skala[200] }]}>
      <Text variant="rubrik" warna={lama ? 'pendingTeks' : 'okTeks'}>
        {lama ? 'DI PERANGKAT (VERSI LAMA)' : 'DI PERANGKAT'}
      </Text>
      <Text variant="subjudul">{bundel.label}</Text>
      <Text variant="keterangan" warna="sekunderLembut">
        {`${formatUkuran(bundel.sizeBytes)} · diunduh ${formatTanggalId(bundel.downloadedAt)}`}
      </Text>
    </View>
  );
}

function Kemajuan({ progress }: { progress: OfflineMapProgress }) {
  // Neither final phase needs a bar. An error has its own message box in the dialog, and a
  // finished download shows up as the device panel once the local data has been read again.
  if (progress.phase === 'done' || progress.phase === 'error') return null;
  // Downloading is counted in bytes and unpacking in files, so each phase formats its own pair.
  // Whatever phase is left after the checks above counts as unpacking; a new phase in
  // OfflineMapProgress would land there too unless it is handled first.
  const [tahap, rincian] =
    progress.phase === 'downloading'
      ? ['Mengunduh', `${formatUkuran(progress.bytesDone)} / ${formatUkuran(progress.bytesTotal)}`]
      : ['Mengekstrak', `${fmtBulat(progress.filesDone)} / ${fmtBulat(progress.filesTotal)} tile`];
  // The bar never falls below 2 percent, so that a sliver can be seen from the start: a pct of 0
  // draws 0.02 and a pct of 45 draws 0.45. The figure above it stays the true one and reads 0% in
  // the first case.
  return (
    <View style={gaya.kemajuan}>
      <View style={gaya.baris}>
        <Text variant="label" style={gaya.lentur}>
          {tahap}
        </Text>
        <Text variant="label" warna="aksen">
          {progress.pct}%
        </Text>
      </View>
      <BilahKemajuan bagian={Math.max(2, progress.pct) / 100} style={gaya.lintasan} />
      <Text variant="keterangan">{rincian}</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  tirai: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing['2xl'],
    backgroundColor: TIRAI_DIALOG,
  },
  kartu: { width: '100%', maxWidth: 400, gap: spacing.lg, padding: spacing['2xl'], borderRadius: 20 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  lentur: { flex: 1 },
  panel: { gap: 2, padding: spacing.lg, borderWidth: 1, borderRadius: radius.lg },
  kemajuan: { gap: spacing.sm },
  lintasan: { height: 8 },
  kaki: { flexDirection: 'row', gap: spacing.md, marginTop: spacing.xs },
  tombol: { flex: 1, gap: spacing.xs, paddingHorizontal: spacing.xs },
  pudar: { opacity: 0.5 },
});
