import { komponenKoreksi } from '@/features/inspeksi-gardu/kirim/koreksi-digantikan';
import { setChangeRules, type ChangeRules } from '@/shared/mutation-queue/change-rules';
import { isEditType, isStatusMove } from '@/shared/mutation-queue/row';

// Each file is loaded when the outbox asks for it: most changes need nothing of this.
const patroli = async (type: string): Promise<ChangeRules> =>
  (await import('@/features/inspeksi-rutin/kirim/outbox')).ATURAN_PATROLI[type as 'inspeksi_rutin.selesai'] ?? {};

/** Edits and status moves of all reports. */
const LAPORAN: ChangeRules = {
  judge: async (row) => (await import('@/shared/laporan/konflik')).putuskanKonflikLaporan(row),
};

const editPengajuan = async (): Promise<ChangeRules> => ({
  ...LAPORAN,
  ...(await import('@/features/aset-gardu-request/outbox')).aturanEditPengajuan,
});

const RULES: Readonly<Record<string, () => Promise<ChangeRules>>> = {
  'gangguan.ubah': async () => (await import('@/features/gangguan/outbox')).aturanUbah,
  'gangguan.batal': async () => (await import('@/features/gangguan/outbox')).aturanBatalGangguan,
  'inspeksi_gardu.koreksi': async () => (await import('@/features/inspeksi-gardu/kirim/outbox')).aturanKoreksi,
  'inspeksi_gardu.batal': async () => (await import('@/features/inspeksi-gardu/kirim/outbox')).aturanBatalInspeksi,
  'aset_gardu_update_request.create': async () =>
    (await import('@/features/aset-gardu-request/outbox')).aturanPengajuanUbah,
  'aset_gardu_create_request.edit': editPengajuan,
  'aset_gardu_update_request.edit': editPengajuan,
};

function changeRules(type: string): Promise<ChangeRules> | undefined {
  if (type.startsWith('inspeksi_rutin.')) return patroli(type);
  if (RULES[type]) return RULES[type]();
  return isEditType(type) || isStatusMove(type) ? Promise.resolve(LAPORAN) : undefined;
}

/** Tells the outbox what the features know of their changes. */
export const registerChangeRules = (): void =>
  setChangeRules(changeRules, { 'inspeksi_gardu.koreksi': komponenKoreksi });
