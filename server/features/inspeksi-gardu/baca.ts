import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { dalamPeriode, dariSampai } from '../../core/periode';
import { route } from '../../core/router';
import { PEMBUAT as roles } from '../inspeksi-rutin/sesi';
import { terbaruDulu } from '../laporan/baca';
import { type Pemanggil } from '../laporan/hak';
import { AMBANG_TIER2 } from '../temuan/pengukuran';
import { bukaInspeksi, type InspeksiGardu, ringkasan, temuanInspeksi, terlihat } from './inspeksi';

/** Recorded no farther than this from the substation, an inspection counts as made there. */
export const AMBANG_BUKTI_METER = 200;

const tier = v.picklist(['1', '2']);
const daftarQuery = v.object({ tier, ...dariSampai });
const kembarQuery = v.object({ asetGarduId: v.string(), tanggal: v.string(), tier, kecuali: v.optional(v.string()) });

const semua = (call: Pemanggil) => [...call.state.inspeksiGardu.values()].filter((satu) => terlihat(call, satu));

/** A row of a list has the marks of the components, and nothing else of them. */
function baris(inspeksi: InspeksiGardu) {
  const { komponen, items: _1, pengukuran: _2, fotoGabungan: _3, digabungDari: _4, ...sisa } = inspeksi;
  const tanda = komponen && Object.fromEntries(komponen.map((satu) => [satu.komponen, satu.kondisi]));
  return { ...sisa, ...ringkasan(inspeksi), komponen: tanda };
}

function detail(call: Pemanggil, inspeksi: InspeksiGardu) {
  const { state } = call;
  const gardu = state.gardu.get(inspeksi.asetGarduId);
  return {
    laporan: { ...inspeksi, ...ringkasan(inspeksi) },
    temuan: temuanInspeksi(state, inspeksi.id).map(({ id, idLaporan, status, komponen, deskripsi }) => ({
      id,
      idLaporan,
      status,
      komponen,
      deskripsi,
    })),
    gardu: gardu && {
      id: gardu.id,
      kodeGardu: gardu.kodeGardu,
      nama: null,
      alamat: gardu.alamat,
      jenis: gardu.jenis,
      latitude: gardu.latitude,
      longitude: gardu.longitude,
    },
    riwayat: semua(call)
      .filter(({ id, asetGarduId }) => id !== inspeksi.id && asetGarduId === inspeksi.asetGarduId)
      .sort((a, b) => terbaruDulu(a.tanggalInspeksi, b.tanggalInspeksi))
      .map(baris),
    ambangBuktiMeter: AMBANG_BUKTI_METER,
  };
}

export const bacaInspeksiGardu: Feature = [
  route('GET /api/inspeksi-gardu', { roles, query: daftarQuery }, ({ query, ...call }) => {
    const rows = semua(call)
      .filter((satu) => satu.tier === Number(query.tier) && dalamPeriode(satu.tanggalInspeksi, query))
      .sort((a, b) => terbaruDulu(a.tanggalInspeksi, b.tanggalInspeksi) || terbaruDulu(a.createdAt, b.createdAt));
    return { total: rows.length, rows: rows.map(baris) };
  }),

  route('GET /api/inspeksi-gardu/kembar', { roles, query: kembarQuery }, ({ query, ...call }) => ({
    rows: semua(call)
      .filter(
        (satu) =>
          satu.status === 'AKTIF' &&
          satu.asetGarduId === query.asetGarduId &&
          satu.tanggalInspeksi === query.tanggal &&
          satu.tier === Number(query.tier) &&
          satu.id !== query.kecuali,
      )
      .map(({ id, idLaporan, createdByName }) => ({ id, idLaporan, petugas: createdByName })),
  })),

  route('GET /api/inspeksi-gardu/:id', { roles }, ({ params, ...call }) => detail(call, bukaInspeksi(call, params.id))),

  route('GET /api/inspeksi-tier/ambang', { roles }, () => AMBANG_TIER2),
];
