import { kunciKodeGardu } from '@/features/gardu/aturan/beban';
import { RESOURCE_LAPORAN_GARDU } from '@/features/inspeksi-gardu/rekaman';
import { catatanTuntas } from '@/shared/laporan/jaga-salinan';
import { ALL_ROWS, getMutations } from '@/shared/mutation-queue/queue/baca';
import { getCreates } from '@/shared/mutation-queue/queue/rekaman';
import {
  ACCEPTED,
  createsRecord,
  GIVEN_UP,
  isEditType,
  UNSETTLED,
  type MutationQueueRow,
} from '@/shared/mutation-queue/row';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, sebagaiTeks } from '@/shared/util/nilai';

import type { GarduJatuhTempo, GarduPerluUkur } from './rekaman';

/** These reports end what the lists of due substations ask for. */
const JENIS_DI_GARDU = ['pengukuran_gardu', RESOURCE_LAPORAN_GARDU] as const;
export type JenisDiGardu = (typeof JENIS_DI_GARDU)[number];

/** An inspection or a measurement that was recorded on this phone. */
export interface PekerjaanDiGardu {
  kodeGardu: string;
  jenis: 'inspeksi' | 'Siang' | 'Malam';
  /** The day of the work. */
  tanggal: string;
}

const isiPayload = ({ payload }: MutationQueueRow) => objekAtauKosong(parseJson(payload));

/** What these changes have recorded. The edits among them may have corrected a measurement's day and time. */
export function pekerjaanDari(perubahan: readonly MutationQueueRow[]): PekerjaanDiGardu[] {
  const berlaku = perubahan.filter(({ status }) => !GIVEN_UP.includes(status));
  const edit = berlaku.filter(({ type }) => isEditType(type));
  return berlaku.flatMap((baris): PekerjaanDiGardu[] => {
    if (!createsRecord(baris.type)) return [];
    const milik = edit.filter(({ resource_id }) => resource_id === baris.resource_id);
    const ubahan = Object.assign({}, ...milik.map((satu) => isiPayload(satu).changes)) as PlainObject;
    const laporan: PlainObject = { ...objekAtauKosong(isiPayload(baris).laporan), ...ubahan };
    const kodeGardu = kunciKodeGardu(sebagaiTeks(laporan.kodeGardu));
    if (baris.resource_type === RESOURCE_LAPORAN_GARDU) {
      return [{ kodeGardu, jenis: 'inspeksi', tanggal: sebagaiTeks(laporan.tanggalInspeksi) }];
    }
    const jenis = objekAtauKosong(laporan.data).waktu === 'Malam' ? 'Malam' : 'Siang';
    return [{ kodeGardu, jenis, tanggal: sebagaiTeks(laporan.tanggal) }];
  });
}

const diterima = ({ status }: MutationQueueRow) => status === ACCEPTED;

/**
 * What a user has done at substations and the server hasn't accepted. The rest is noted in the lists themselves: somebody may
 * cancel it, and the next answer then tells.
 */
export async function bacaPekerjaanDiGardu(userId: string): Promise<PekerjaanDiGardu[]> {
  await catatanTuntas();
  const baru = (await getCreates(userId, JENIS_DI_GARDU)).filter((baris) => !diterima(baris));
  if (baru.length === 0) return [];
  const menunggu = await getMutations({ userId, resourceType: JENIS_DI_GARDU, status: UNSETTLED, limit: ALL_ROWS });
  return pekerjaanDari([...baru, ...menunggu.filter(({ type }) => isEditType(type))]);
}

/** What the server has accepted of one kind: in the last minutes, or since a moment. */
export async function bacaDiterimaDiGardu(resourceType: JenisDiGardu, sejak = 0): Promise<PekerjaanDiGardu[]> {
  const perubahan = await getMutations({ resourceType, status: ACCEPTED, limit: ALL_ROWS });
  return pekerjaanDari(perubahan.filter(({ updated_at }) => updated_at >= sejak));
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
