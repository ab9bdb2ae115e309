import { showDialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { JudulLayar } from '@/shared/ui/header/JudulLayar';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';

import { alamatFotoPengajuan } from '../api';
import { bacaKolom } from '../aturan/banding';
import { asetToForm, EMPTY_ASET_FORM, fotoStateFromEviden, type KolomAset, type ModePengajuan } from '../aturan/model';
import { AsetGarduRequestForm } from '../bagian/form/AsetGarduRequestForm';
import { AlasanTolakPengajuan } from '../bagian/StatusPengajuan';
import { useMuatPengajuan } from '../data';
import { RAGAM_PENGAJUAN } from '../ragam';

/** Leaves the form after a save. The user hears of it here, unless the form has told already. */
export function tutupForm(pesan: string, keluar: () => void, judul = 'Berhasil') {
  return (_requestId: string, { diberitahu }: { diberitahu: boolean }) => {
    if (diberitahu) keluar();
    else showDialog(judul, pesan, [{ label: 'OK', onPress: keluar }]);
  };
}

/** The empty form for a new substation. */
export function BuatGarduScreen() {
  const keluar = () => goBack(RAGAM_PENGAJUAN.create.daftar);
  return (
    <>
      <JudulLayar judul={RAGAM_PENGAJUAN.create.judul} />
      <AsetGarduRequestForm
        mode="create"
        onCancel={keluar}
        onDone={tutupForm(RAGAM_PENGAJUAN.create.tersimpan(false), keluar)}
      />
    </>
  );
}

/** Older requests hold their data in snake case. */
const payloadToForm = (payload: Partial<Record<string, unknown>>) =>
  asetToForm(
    Object.fromEntries(
      (Object.keys(EMPTY_ASET_FORM) as KolomAset[]).map((kolom) => [kolom, bacaKolom(payload, kolom)]),
    ),
  );

/** A stored request in the form: a draft to go on with, or a refused one to send again. */
export function LanjutkanPengajuanScreen({ mode, requestId }: { mode: ModePengajuan; requestId: string }) {
  const ragam = RAGAM_PENGAJUAN[mode];
  const { asli, pengajuan, fotoTertinggal, lepasFoto, memuat, cobaLagi } = useMuatPengajuan(mode, requestId);
  if (!pengajuan) {
    return (
      <>
        <JudulLayar judul={memuat ? 'Memuat draft...' : 'Error'} />
        {memuat ? (
          <KeadaanMemuat pesan="Memuat data pengajuan..." />
        ) : (
          <KeadaanGagal pesan={ragam.gagalMuat} onCobaLagi={() => void cobaLagi()} />
        )}
      </>
    );
  }
  const revisi = pengajuan.status === 'REJECT';
  const keluar = () => goBack('/gardu');
  return (
    <>
      <JudulLayar judul={revisi ? ragam.judulRevisi : ragam.judulLanjut} />
      <AsetGarduRequestForm
        mode={mode}
        existing={{ id: requestId, status: pengajuan.status, asli, fotoTertinggal, lepasFoto }}
        targetAsetGarduId={pengajuan.targetAsetGarduId}
        initialForm={payloadToForm(pengajuan.payload)}
        initialFoto={fotoStateFromEviden(pengajuan.eviden, alamatFotoPengajuan(mode, requestId, pengajuan.updatedAt))}
        kepala={<AlasanTolakPengajuan pengajuan={pengajuan} />}
        onCancel={keluar}
        onDone={tutupForm(ragam.tersimpan(revisi), keluar)}
      />
    </>
  );
}
