import { kunciKodeGardu } from '@/features/gardu/aturan/beban';
import { RESOURCE_LAPORAN_GARDU } from '@/features/inspeksi-gardu/rekaman';
import { catatanTuntas } from '@/shared/laporan/jaga-salinan';
import { ALL_ROWS, getMutations } from '@/shared/mutation-queue/queue/baca';
import { getCreates } from '@/shared/mutation-queue/queue/rekaman';
import { createsRecord, GIVEN_UP, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { parseJson } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';

import type { GarduJatuhTempo, GarduPerluUkur } from './rekaman';

/** These reports end what the lists of due substations ask for. */
const JENIS_DI_GARDU = ['pengukuran_gardu', RESOURCE_LAPORAN_GARDU] as const;

/** An inspection or a measurement that was recorded on this phone. */
export interface PekerjaanDiGardu {
  kodeGardu: string;
  jenis: 'inspeksi' | 'Siang' | 'Malam';
  /** The day of the work. */
  tanggal: string;
}

function dariMutasi({ resource_type, type, status, payload }: MutationQueueRow): PekerjaanDiGardu[] {
  if (!createsRecord(type) || GIVEN_UP.includes(status)) return [];
  const laporan = objekAtauKosong(objekAtauKosong(parseJson(payload)).laporan);
  const kodeGardu = kunciKodeGardu(sebagaiTeks(laporan.kodeGardu));
  if (resource_type === RESOURCE_LAPORAN_GARDU) {
    return [{ kodeGardu, jenis: 'inspeksi', tanggal: sebagaiTeks(laporan.tanggalInspeksi) }];
  }
  const jenis = objekAtauKosong(laporan.data).waktu === 'Malam' ? 'Malam' : 'Siang';
  return [{ kodeGardu, jenis, tanggal: sebagaiTeks(laporan.tanggal) }];
}

const diterima = ({ status }: MutationQueueRow) => status === 'sync_scheduled';

/**
 * What a user has done at substations and the server hasn't accepted. The rest is noted in the lists themselves: somebody may
 * cancel it, and the next answer then tells.
 */
export async function bacaPekerjaanDiGardu(userId: string): Promise<PekerjaanDiGardu[]> {
  await catatanTuntas();
  const perubahan = await getCreates(userId, JENIS_DI_GARDU);
  return perubahan.filter((baris) => !diterima(baris)).flatMap(dariMutasi);
}

/** What the server has accepted of one kind, or of one record: in the last minutes, or since a moment. */
export async function bacaDiterimaDiGardu(
  resourceType: string,
  { resourceId, sejak = 0 }: { resourceId?: string; sejak?: number } = {},
): Promise<PekerjaanDiGardu[]> {
  const perubahan = await getMutations({ resourceType, resourceId, status: 'sync_scheduled', limit: ALL_ROWS });
  return perubahan.filter(({ updated_at }) => updated_at >= sejak).flatMap(dariMutasi);
}

/** The last day on which each substation had this kind of work, or what the server knows if that is later. */
function hariTerakhir(pekerjaan: readonly PekerjaanDiGardu[], jenis: PekerjaanDiGardu['jenis']) {
  const perKode = new Map<string, string>();
  for (const satu of pekerjaan) {
    const ada = perKode.get(satu.kodeGardu) ?? '';
    if (satu.jenis === jenis && satu.tanggal > ada) perKode.set(satu.kodeGardu, satu.tanggal);
  }
  return (kodeGardu: string, diServer: string | null) => {
    const diHp = perKode.get(kunciKodeGardu(kodeGardu)) ?? '';
    return diHp > (diServer ?? '') ? diHp : diServer;
  };
}

export function denganInspeksi(
  gardu: readonly GarduJatuhTempo[],
  pekerjaan: readonly PekerjaanDiGardu[],
): readonly GarduJatuhTempo[] {
  if (pekerjaan.length === 0) return gardu;
  const hari = hariTerakhir(pekerjaan, 'inspeksi');
  return gardu.map((satu) => {
    const inspeksiTerakhir = hari(satu.kodeGardu, satu.inspeksiTerakhir);
    return inspeksiTerakhir === satu.inspeksiTerakhir ? satu : { ...satu, inspeksiTerakhir };
  });
}

export function denganUkur(
  gardu: readonly GarduPerluUkur[],
  pekerjaan: readonly PekerjaanDiGardu[],
): readonly GarduPerluUkur[] {
  if (pekerjaan.length === 0) return gardu;
  const [siang, malam] = [hariTerakhir(pekerjaan, 'Siang'), hariTerakhir(pekerjaan, 'Malam')];
  return gardu.map((satu) => {
    const siangTerakhir = siang(satu.kodeGardu, satu.siangTerakhir);
    const malamTerakhir = malam(satu.kodeGardu, satu.malamTerakhir);
    const sama = siangTerakhir === satu.siangTerakhir && malamTerakhir === satu.malamTerakhir;
    return sama ? satu : { ...satu, siangTerakhir, malamTerakhir };
  });
}
