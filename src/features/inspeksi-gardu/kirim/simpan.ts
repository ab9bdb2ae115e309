import type { Asal } from '@/shared/form/asal';
import type { Koordinat } from '@/shared/geo/koordinat';
import { denganSemuaFoto, untukAntrean } from '@/shared/laporan/foto-kirim';
import { log } from '@/shared/monitoring/log';
import { enqueueMutation, requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import { simpanEdit } from '@/shared/sync/simpan-edit';
import { nowIsoUtc, todayWita } from '@/shared/util/wita';
import { only } from '@/shared/versi/medan';

import {
  hasilTetap,
  itemKirimKomponen,
  keteranganTetap,
  komponenKirimDari,
  komponenTetap,
} from '../aturan/daftar-periksa';
import { jarakGardu, laporanLama, type IsianInspeksi, type Koreksi } from '../form/isian';
import { alasanTerlambat, perubahanKoreksi } from '../form/periksa';
import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '../rekaman';
import { siapkanFoto } from './foto';
import { fotoRefs, payloadBatal, payloadKoreksi, payloadSimpan, snapshotSimpan, type IsiKoreksiGardu } from './payload';

interface Pengiriman {
  /** The form's own id, under which a new inspection is stored once. */
  asal: Pick<Asal, 'id' | 'userId'> & Partial<Pick<Asal, 'draftId'>>;
  /**
   * Where the phone was last: inside a substation's building it may find no position for long. A camera photo's
   * place comes before it.
   */
  lokasi: (Koordinat & { timestamp?: number }) | null;
  /** Whoever is signed in. */
  petugas: { id: string; name: string } | null;
}

const mutasi = (aksi: keyof typeof TIPE_MUTASI_LAPORAN_GARDU, resourceId: string) => ({
  type: TIPE_MUTASI_LAPORAN_GARDU[aksi],
  resourceType: RESOURCE_LAPORAN_GARDU,
  resourceId,
});

/** Queues what the form holds, with its photos: all of it, or nothing. It needs no network. */
export async function simpanInspeksi(isian: IsianInspeksi, pengiriman: Pengiriman): Promise<void> {
  const alasan = alasanTerlambat(isian, todayWita());
  if (alasan) throw new Error(`Belum bisa disimpan: ${alasan}`);
  const { koreksi } = isian;
  await (koreksi ? koreksiLaporanGarduHp({ ...isian, koreksi }, pengiriman) : simpanLaporanGarduHp(isian, pengiriman));
}

async function simpanLaporanGarduHp(isian: IsianInspeksi, { asal, lokasi, petugas }: Pengiriman): Promise<void> {
  const { id, userId = requireUserId(), draftId = null } = asal;
  const { tier, tanggalInspeksi, gardu, catatan, ambang } = isian;
  if (!gardu) throw new Error('Belum bisa disimpan: pilih gardu');
  const sekarang = nowIsoUtc();
  const gps = isian.titikFoto ?? (lokasi && titik(lokasi));
  const komponen = komponenKirimDari(isian);
  const isi = { id, tier, tanggalInspeksi, gardu, gps, catatan, komponen, items: itemKirimKomponen(isian) };
  const siap = await siapkanFoto(isian, gps);
  await denganSemuaFoto(siap, (refs) =>
    simpanBersama({
      mutation: {
        ...mutasi('simpan', id),
        payload: payloadSimpan(isi, fotoRefs(refs)),
        optimisticSnapshot: snapshotSimpan({
          isi,
          refs,
          ambang,
          petugas: { id: userId, name: petugas?.id === userId ? petugas.name : null },
          jarakGarduM: jarakGardu(gardu, gps),
          sekarang,
        }),
      },
      laporanType: RESOURCE_LAPORAN_GARDU,
      fotos: refs.map(untukAntrean),
      userId,
      tandaTerima: { laporanId: id, draftId },
    }),
  );
  log.info('[inspeksi-gardu] laporan mengantre', { id, tier, foto: siap.length });
}

const titik = ({ latitude, longitude, timestamp }: NonNullable<Pengiriman['lokasi']>) => ({
  latitude,
  longitude,
  diambilAt: nowIsoUtc(timestamp),
});

function isiKoreksi(isian: IsianInspeksi & { koreksi: Koreksi }): IsiKoreksiGardu {
  const berubah = perubahanKoreksi(isian);
  const { tanggalInspeksi, gardu, catatan, alasan, diambilAt, koreksi } = isian;
  return {
    id: koreksi.laporan.id,
    alasan,
    koreksiAt: nowIsoUtc(),
    diambilAt,
    ...(berubah.tanggal && { tanggalInspeksi }),
    ...(berubah.gardu && { asetGarduId: gardu?.id }),
    ...(berubah.catatan && { catatan: catatan.trim() || null }),
    ...(berubah.daftar && { komponen: komponenKirimDari(isian) }),
    ...(berubah.daftar && (laporanLama(isian) || berubah.items) && { items: itemKirimKomponen(isian) }),
  };
}

/**
 * What the author saw of the fields that he corrects. Of the components, it is those that he has left alone, and those of which he
 * has left alone the remark, or all but the remark. Those that he has changed are noted as he saw them. A newly chosen substation is
 * noted too, since the correction itself has only its id.
 */
function dilihat(isian: IsianInspeksi & { koreksi: Koreksi }, isi: IsiKoreksiGardu) {
  const { laporan, awal } = isian.koreksi;
  const { tanggalInspeksi, asetGarduId, catatan } = laporan;
  const tetap = komponenTetap(isian, awal);
  return {
    ...only({ tanggalInspeksi, asetGarduId, catatan, komponen: tetap }, Object.keys(isi)),
    ...('asetGarduId' in isi && { gardu: isian.gardu }),
    ...('komponen' in isi && {
      keterangan: keteranganTetap(isian, awal),
      hasil: hasilTetap(isian, awal),
      semula: laporan.komponen?.filter(({ komponen }) => !tetap.includes(komponen)),
    }),
  };
}

/** The photos of a correction wait until the server has accepted it. */
async function koreksiLaporanGarduHp(isian: IsianInspeksi & { koreksi: Koreksi }, { asal, lokasi }: Pengiriman) {
  const { userId = requireUserId(), draftId } = asal;
  const isi = isiKoreksi(isian);
  const siap = await siapkanFoto(isian, isian.titikFoto ?? lokasi);
  await denganSemuaFoto(siap, (refs) =>
    simpanEdit({
      mutation: {
        ...mutasi('koreksi', isi.id),
        payload: payloadKoreksi(isi, fotoRefs(refs)),
        seen: dilihat(isian, isi),
      },
      laporanType: RESOURCE_LAPORAN_GARDU,
      fotos: refs.map(untukAntrean),
      userId,
      draftId,
    }),
  );
  log.info('[inspeksi-gardu] koreksi mengantre', { id: isi.id, foto: siap.length, komponen: !!isi.komponen });
}

/** Cancels an inspection, and with `batalkanTemuan` its open findings too. */
export async function batalLaporanGarduHp(id: string, alasan: string, batalkanTemuan: boolean): Promise<void> {
  const payload = payloadBatal(id, alasan, nowIsoUtc(), batalkanTemuan);
  await enqueueMutation({ ...mutasi('batal', id), payload });
  log.info('[inspeksi-gardu] batal mengantre', { id });
}
