import { v7 as uuidv7 } from 'uuid';

import type { Asal } from '@/shared/form/asal';
import { grupFotoUkur } from '@/shared/foto-queue/tujuan-hilang';
import { log } from '@/shared/monitoring/log';
import { resourceOfKind } from '@/shared/offline/server-record';
import type { ModulKerja } from '@/shared/schemas/modul';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import { SudahTerkirimError } from '@/shared/sync/tanda-terima';

import { mutasiAjukan } from './aksi';
import { denganSemuaFoto, untukAntrean, yangBerhash, type FotoRef } from './foto-kirim';
import { tuntaskanDraf } from './jadi-draf';
import type { KolomLaporan, LaporanOptimisticSnapshot } from './kolom';
import { kolomFoto, snapshotAnak, snapshotBaru, snapshotEviden, type AnakLaporan } from './snapshot';

type AsalBaru = Pick<Asal, 'id' | 'userId' | 'draftId' | 'draft'>;

interface IsiBaru<Modul extends ModulKerja> {
  refs?: readonly FotoRef[];
  /** Builds the payload and the snapshot from the photos that are really stored. A collage may have been left out. */
  susun: (refs: readonly FotoRef[]) => { payload: object; snapshot: LaporanOptimisticSnapshot<Modul> };
}

/**
 * A photo of a list goes behind what others have put there before it has arrived, and a collage gives way to a newer one. The
 * photo of a measurement has one place.
 */
const tanpaMenimpa = (ref: FotoRef): FotoRef => (grupFotoUkur(ref.group) ? ref : { ...ref, knownUrls: [] });

/**
 * Queues a new report, its photos and its submission to the approver: all of it, or nothing. It needs no network, and does
 * so only once for an id: after that it throws `SudahTerkirimError`. Returns the report's id.
 */
export async function simpanBaru<Modul extends ModulKerja>(
  modul: Modul,
  { id, userId, draftId, draft }: AsalBaru,
  isi: IsiBaru<Modul>,
): Promise<string> {
  const simpan = () =>
    denganSemuaFoto(isi.refs ?? [], (refs) => {
      const { payload, snapshot } = isi.susun(refs);
      return simpanBersama({
        mutation: {
          type: `${modul}.create`,
          resourceType: modul,
          resourceId: id,
          payload,
          optimisticSnapshot: snapshot,
          draft,
        },
        lanjutan: mutasiAjukan(modul, id, 'DRAFT'),
        laporanType: resourceOfKind(modul),
        fotos: refs.map(tanpaMenimpa).map(untukAntrean),
        userId,
        tandaTerima: { laporanId: id, draftId },
      });
    });
  const { id: queueId } = await simpan().catch(async (failure: unknown) => {
    const bolehLagi = failure instanceof SudahTerkirimError && (await tuntaskanDraf({ modul, laporanId: id }, draftId));
    if (!bolehLagi) throw failure;
    return simpan();
  });
  log.info(`[${modul}] create enqueued`, { queueId, laporanId: id });
  return id;
}

/** A payload names a photo by its place and its hash. Its address never leaves the phone. */
function refsPayload(refs: readonly FotoRef[]) {
  return yangBerhash(refs).map(({ group, index, hash, parentChildTempId }) => ({
    group,
    index,
    hash,
    ...(parentChildTempId && { parentChildTempId }),
  }));
}

/** Saves a report that is one record. Its header has neither id nor status. */
export function createSingleParentLaporanV2<Modul extends ModulKerja>(
  modul: Modul,
  asal: AsalBaru,
  { header, refs }: { header: KolomLaporan<Modul>; refs?: readonly FotoRef[] },
): Promise<string> {
  return simpanBaru(modul, asal, {
    refs,
    susun: (foto) => ({
      payload: { header: { id: asal.id, ...header }, fotoRefs: refsPayload(foto) },
      snapshot: snapshotBaru<KolomLaporan<Modul>>(asal, { ...header, ...kolomFoto(foto) }),
    }),
  });
}

interface LaporanDenganAnak<Modul extends ModulKerja> {
  parent: KolomLaporan<Modul>;
  /** A child without a `tempClientId` gets one. A child with photos must have one already, because its photos refer to it. */
  children: Partial<Record<'items' | 'material' | 'eviden', readonly object[]>>;
  refs?: readonly FotoRef[];
}

const denganId = (anak: readonly object[] = []): AnakLaporan[] =>
  anak.map((satu) => ({ tempClientId: uuidv7(), ...satu }));

/** Saves a report with work items, materials and evidence. The payload says `material` where a record says `materials`. */
export function createLaporanWithChildrenV2<Modul extends ModulKerja>(
  modul: Modul,
  asal: AsalBaru,
  { parent, children, refs }: LaporanDenganAnak<Modul>,
): Promise<string> {
  const { id } = asal;
  const items = denganId(children.items);
  const material = denganId(children.material);
  const eviden = denganId(children.eviden);

  function susun(foto: readonly FotoRef[]) {
    const fotoRefs = refsPayload(foto);
    const fotoInduk = foto.filter(({ parentChildTempId }) => !parentChildTempId);
    return {
      payload: { parent: { ...parent, id }, items, material, eviden, ...(fotoRefs.length > 0 && { fotoRefs }) },
      snapshot: {
        laporan: snapshotBaru<KolomLaporan<Modul>>(asal, { ...parent, ...kolomFoto(fotoInduk) }),
        items: snapshotAnak(id, items),
        materials: snapshotAnak(id, material),
        eviden: snapshotEviden(id, eviden, foto),
      },
    };
  }
  return simpanBaru(modul, asal, { refs, susun });
}
