import type { RuteKerja } from '@/shared/schemas/modul';
import type { Alamat } from '@/shared/ui/alamat';
import { gabungTeks } from '@/shared/util/teks';

import { JENIS_WO_HP, jenisWo, type JenisWo, type ModulWo } from './jenis';
import type { WorkOrder } from './rekaman';

const jenisAtauBawaan = (modul: string) => jenisWo(modul) ?? JENIS_WO_HP.pemeliharaan_gardu;

/** The time of day as the measurement form writes it. */
export function waktuParam(waktuUkur: string | null | undefined): 'Siang' | 'Malam' | null {
  return waktuUkur === 'SIANG' ? 'Siang' : waktuUkur === 'MALAM' ? 'Malam' : null;
}

/** The form in which a work order is carried out. */
export function ruteMulaiKerjakan(wo: WorkOrder): Alamat {
  const { ruteCreate, objek } = jenisAtauBawaan(wo.modul);
  if (objek === 'temuan') return `${ruteCreate}?fromTemuan=${encodeURIComponent(wo.temuanId ?? '')}`;
  const pengukuran = wo.modul === 'pengukuran_gardu';
  const waktu = pengukuran && waktuParam(wo.waktuUkur);
  const mode = (pengukuran || wo.modul === 'penyeimbangan_gardu') && wo.modeUkur;
  const kueri = gabungTeks('&', [
    wo.asetGarduId && `asetGarduId=${encodeURIComponent(wo.asetGarduId)}`,
    `workOrderId=${encodeURIComponent(wo.id)}`,
    waktu && `waktu=${waktu}`,
    mode && `modeUkur=${mode}`,
  ]);
  return `${ruteCreate}?${kueri}`;
}

export function ruteLaporanTertaut(modul: string, laporanId: string): `/${RuteKerja}/${string}` {
  return `/${jenisAtauBawaan(modul).moduleKey}/${encodeURIComponent(laporanId)}`;
}

/** Where a report that was sent back is corrected. ROW and P0 edit in a dialog of their detail. */
export function ruteEditLaporanWo(modul: string, laporanId: string): Alamat {
  if (modul === 'eksekusi_row' || modul === 'eksekusi_p0')
    return `${ruteLaporanTertaut(modul, laporanId)}?buka=edit-submit`;
  return `${jenisAtauBawaan(modul).ruteCreate}?id=${encodeURIComponent(laporanId)}&mode=edit-submit`;
}

/** The form with which a role answers a finding of this class. Null for a role that does no such work. */
export function resolveEksekusiRoute(
  role: string | null | undefined,
  klasifikasi: string | null | undefined,
): JenisWo['ruteCreate'] | null {
  if (!klasifikasi) return null;
  const calon: ModulWo[] = klasifikasi === 'VEGETASI' ? ['eksekusi_row', 'eksekusi_p0'] : ['pemeliharaan_jtmr'];
  const modul = calon.find((satu) => JENIS_WO_HP[satu].peranPenerima.some((peran) => peran === role));
  return modul ? JENIS_WO_HP[modul].ruteCreate : null;
}
