import * as v from 'valibot';

import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { PENGAWAS } from '../../accounts/roles';
import { hitungPer } from '../../core/kelompok';
import { page, pageQuery } from '../../core/page';
import { route } from '../../core/router';
import { type State } from '../../core/state';
import { type Gardu } from '../gardu/gardu';
import { type Pemanggil } from '../laporan/hak';
import { temuanBerdraf } from '../temuan/rantai';
import { adalahTerbuka, type Temuan } from '../temuan/temuan';
import { JENIS_WO, masihBerjalan, pencariLaporan, terlambat, type WorkOrder } from './work-order';

const STATUS_TAMPIL_WO: Record<WorkOrder['status'], string> = {
  DELEGASI: 'DITUGASKAN',
  PENDING: 'MENUNGGU_PERSETUJUAN',
  REVISION: 'MENUNGGU_PERSETUJUAN',
  REJECT: 'DIKERJAKAN',
  CLOSED: 'SELESAI',
  DITOLAK: 'DITOLAK_BATAL',
  CANCELLED: 'DITOLAK_BATAL',
};
const STATUS_TAMPIL_TEMUAN: Record<Temuan['status'], string> = {
  OPEN: 'PERLU_DITUGASKAN',
  DELEGASI: 'DITUGASKAN',
  ON_PROGRESS: 'DIKERJAKAN',
  PENDING: 'MENUNGGU_PERSETUJUAN',
  REVISION: 'MENUNGGU_PERSETUJUAN',
  REJECT: 'DIKERJAKAN',
  CLOSED: 'SELESAI',
  CANCELLED: 'DITOLAK_BATAL',
};

/** Whether a work order stands for its finding: as long as it runs, and when it has closed the finding. */
function mewakiliTemuan({ temuan }: State, { status, temuanId }: WorkOrder): boolean {
  return status === 'CLOSED' ? temuan.get(temuanId ?? '')?.status === 'CLOSED' : status !== 'CANCELLED';
}

/**
 * All that a user's task box can hold, finished work too: what is addressed to a field role in its units, and for a
 * supervising role everything in its units. A finding for which a work order stands is there only as that work order.
 */
function isiKotakTugas({ state, user }: Pemanggil): { workOrder: WorkOrder[]; temuan: Temuan[] } {
  const mengawasi = PENGAWAS.includes(user.role);
  const semuaWo = [...state.workOrder.values()];
  const berWo = new Set(semuaWo.filter((wo) => mewakiliTemuan(state, wo)).map((wo) => wo.temuanId));
  return {
    workOrder: semuaWo.filter((wo) => (mengawasi || wo.peranPenerima === user.role) && dalamLingkup(user, wo)),
    temuan: [...state.temuan.values()].filter(
      (satu) => (mengawasi || satu.delegatedToRole === user.role) && !berWo.has(satu.id) && dalamLingkup(user, satu),
    ),
  };
}

const fotoGardu = ({ eviden = [] }: Partial<Gardu>) => {
  const url = eviden.find(({ jenis }) => jenis === 'Gardu')?.fotoUrls[0];
  return url ? { grup: 'gardu', urutan: 0, jenis: 'Gardu', url } : null;
};

const fotoTemuan = ({ id, fotoUrls }: Partial<Temuan>) =>
  (fotoUrls as string[] | undefined)?.length ? { grup: 'kondisi', urutan: 0, temuanId: id } : null;

const LETAK = ['kodeGardu', 'penyulang', 'zona', 'segmen', 'up3', 'ulp', 'subUlp', 'latitude', 'longitude'];
const letak = (satu: WorkOrder | Temuan) => ({
  ...Object.fromEntries(LETAK.map((nama) => [nama, satu[nama] ?? null])),
  ulpKey: satu.ulp && kunciUnit(satu.ulp),
});

function barisWo(state: State, sekarang: number): (wo: WorkOrder) => Baris {
  const laporan = pencariLaporan(state);
  return (wo) => {
    const statusLaporan = laporan(wo).at(-1)?.status ?? null;
    const temuan = state.temuan.get(wo.temuanId ?? '');
    const gardu = [wo.kodeGardu, wo.namaGardu].filter(Boolean).join(' — ');
    return {
      sumber: 'WO',
      id: wo.id,
      kode: wo.kode,
      jenis: wo.modul,
      jenisLabel: JENIS_WO[wo.modul].label,
      objek: gardu || letakJaringan(wo),
      ...letak(wo),
      peran: wo.peranPenerima,
      // Its report may wait for the officer to go on with it.
      statusTampil: wo.status === 'DELEGASI' && statusLaporan === 'DRAFT' ? 'DIKERJAKAN' : STATUS_TAMPIL_WO[wo.status],
      statusAsli: wo.status,
      statusSejak: wo.workflowHistory.at(-1)?.at ?? wo.createdAt,
      statusLaporan,
      tenggat: wo.tenggat,
      prioritas: wo.prioritas,
      terlambat: terlambat(wo, sekarang),
      ringkasan: wo.catatan,
      dibuatOleh: wo.createdByName,
      dibuatPada: wo.createdAt,
      diperbarui: wo.updatedAt,
      asetGarduId: wo.asetGarduId,
      temuanId: wo.temuanId,
      namaGardu: wo.namaGardu,
      waktuUkur: wo.waktuUkur,
      modeUkur: wo.modeUkur,
      itemTemuan: temuan?.items,
      foto:
        wo.fotoRujukanUrls.length > 0
          ? { grup: 'rujukan', urutan: 0 }
          : (fotoTemuan(temuan ?? {}) ?? fotoGardu(state.gardu.get(wo.asetGarduId ?? '') ?? {})),
    };
  };
}

function barisTemuan(satu: Temuan, berdraf: ReadonlySet<unknown>): Baris {
  return {
    sumber: 'TEMUAN',
    id: satu.id,
    kode: satu.idLaporan,
    jenis: satu.klasifikasi === 'VEGETASI' ? 'temuan_vegetasi' : 'temuan_non_vegetasi',
    objek: satu.kodeGardu ?? letakJaringan(satu),
    ...letak(satu),
    peran: satu.delegatedToRole,
    statusTampil: satu.status === 'DELEGASI' && berdraf.has(satu.id) ? 'DIKERJAKAN' : STATUS_TAMPIL_TEMUAN[satu.status],
    statusAsli: satu.status,
    statusSejak: satu.workflowHistory.at(-1)?.at ?? satu.createdAt,
    ringkasan: satu.deskripsi,
    dibuatOleh: satu.createdByName,
    dibuatPada: satu.createdAt,
    diperbarui: satu.updatedAt,
    itemTemuan: satu.items,
    foto: fotoTemuan(satu),
  };
}

/** The segment comes first: it tells two tasks apart, also where a phone cuts the line. */
const letakJaringan = ({ penyulang, zona, segmen }: WorkOrder | Temuan) =>
  [segmen, penyulang, zona].filter(Boolean).join(' · ');

interface Baris {
  statusTampil: string;
  [isi: string]: unknown;
}

const kotakQuery = v.object({
  sumber: v.optional(v.picklist(['WO', 'TEMUAN'])),
  statusTampil: v.optional(v.string()),
  aktif: v.optional(v.string()),
  jaringan: v.optional(v.string()),
  /** Asks for all details, which the stand-in always gives. */
  rinci: v.optional(v.string()),
  ulp: v.optional(v.string()),
  ...pageQuery(200),
});

export const kotakTugas = route('GET /api/kotak-tugas', { query: kotakQuery }, ({ query, ...call }) => {
  const { sumber, statusTampil, aktif, jaringan, ulp } = query;
  const { workOrder, temuan } = isiKotakTugas(call);
  const wo = workOrder.filter(
    (satu) => (aktif !== '1' || masihBerjalan(satu)) && (jaringan === '1' || !JENIS_WO[satu.modul].jaringan),
  );
  const berdraf = temuanBerdraf(call.state);
  const terbuka = temuan.filter((satu) => aktif !== '1' || adalahTerbuka(satu));
  const rows = [
    ...(sumber === 'TEMUAN' ? [] : wo.map(barisWo(call.state, call.now()))),
    ...(sumber === 'WO' ? [] : terbuka.map((satu) => barisTemuan(satu, berdraf))),
  ].filter(({ ulpKey }) => !ulp || ulpKey === kunciUnit(ulp));
  const dicari = statusTampil?.split(',');
  return {
    ...page('rows', dicari ? rows.filter((satu) => dicari.includes(satu.statusTampil)) : rows, query),
    // The whole box, whichever status is asked for.
    ringkasan: {
      total: rows.length,
      terlambat: rows.filter(({ terlambat: lewat }) => lewat).length,
      statusTampil: Object.fromEntries(hitungPer(rows, (satu) => satu.statusTampil)),
    },
  };
});
