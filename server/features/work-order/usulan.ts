import * as v from 'valibot';

import { dalamLingkup } from '../../accounts/lingkup';
import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { bagiPer } from '../../core/kelompok';
import { route } from '../../core/router';
import { records, type State } from '../../core/state';
import { HARI, tanggalWita } from '../../demo/waktu';
import { type Gardu } from '../gardu/gardu';
import { unbalance } from '../gardu/health-index';
import { periksaLingkup } from '../laporan/hak';
import { type Laporan } from '../laporan/laporan';
import { masihBerjalan, type ModulWo, pencariLaporan, PENUGAS } from './work-order';

declare module '../../core/state' {
  interface State {
    /** The dismissed proposals: kind, substation and measurements. */
    usulanDiabaikan: Set<string>;
  }
}

const JENDELA_HARI = 183;
const NOMINAL = 220;
const BATAS = { unbalance: 20, beban: 100, tegangan: -10 };

const angka = (nilai: unknown) => (typeof nilai === 'number' && Number.isFinite(nilai) ? nilai : null);
const persen = (bagian: number | null, seluruh: number | null) =>
  bagian !== null && seluruh ? Math.round((bagian / seluruh) * 1000) / 10 : null;

/** What a measurement says about its substation. */
function ukuran(laporan: Laporan, { kapasitas, fasa }: Gardu) {
  const { idLaporan, tanggal, r, s, t, n, fn, kvaTotal } = laporan;
  const vFN = angka(fn);
  return {
    idLaporan,
    tanggal,
    ukur: { r, s, t, n },
    pctUnbalance: (fasa ?? 3) < 3 ? null : persen(angka(unbalance(laporan)), 100),
    pctLoad: persen(angka(kvaTotal), kapasitas),
    vFN,
    pctDeviasiFN: vFN === null ? null : persen(vFN - NOMINAL, NOMINAL),
  };
}
type Ukuran = ReturnType<typeof ukuran>;

interface SiangMalam {
  siang: Laporan | null;
  malam: Laporan | null;
}

/** Puts reports in the order of their work, and those of one day in the order in which they were written. */
const urutanKerja = ({ tanggal, createdAt }: Laporan) => `${tanggal} ${createdAt}`;

/** The newest approved day and night measurement of each substation that has one, within these days. */
function terakhirPerGardu({ laporan }: State, [sejak, sebelum]: [string, string]): Map<unknown, SiangMalam> {
  const hasil = new Map<unknown, SiangMalam>();
  for (const satu of laporan['pengukuran-gardu'].values()) {
    if (satu.status !== 'CLOSED' || satu.tanggal < sejak || satu.tanggal >= sebelum) continue;
    const ada = hasil.get(satu.asetGarduId) ?? { siang: null, malam: null };
    hasil.set(satu.asetGarduId, ada);
    const waktu = satu.waktu === 'Malam' ? 'malam' : 'siang';
    const lama = ada[waktu];
    if (!lama || urutanKerja(satu) > urutanKerja(lama)) ada[waktu] = satu;
  }
  return hasil;
}

const dibaca = ({ siang, malam }: SiangMalam, gardu: Gardu) => ({
  siang: siang && ukuran(siang, gardu),
  malam: malam && ukuran(malam, gardu),
});

interface Pemicu {
  kode: string;
  label: string;
  /** How far beyond its limit, as a share of it. */
  parah: number;
}

const tulis = (persen: number) => `${String(persen).replace('.', ',')}%`;

function pemicuBeban(ukur: readonly Ukuran[]): Pemicu[] {
  const beban = Math.max(...ukur.map(({ pctLoad }) => pctLoad ?? 0));
  const tegangan = Math.min(...ukur.map(({ pctDeviasiFN }) => pctDeviasiFN ?? 0));
  return [
    ...(beban > BATAS.beban ? [{ kode: 'BEBAN', label: `Beban ${tulis(beban)}`, parah: beban / BATAS.beban }] : []),
    ...(tegangan < BATAS.tegangan
      ? [{ kode: 'TEGANGAN', label: `Tegangan turun ${tulis(-tegangan)}`, parah: tegangan / BATAS.tegangan }]
      : []),
  ];
}

/** Unbalance counts only when it lasts by day and by night. */
function pemicuTimpang({ siang, malam }: ReturnType<typeof dibaca>): Pemicu[] {
  const [a, b] = [siang?.pctUnbalance ?? 0, malam?.pctUnbalance ?? 0];
  const terendah = Math.min(a, b);
  if (terendah <= BATAS.unbalance) return [];
  return [
    { kode: 'UNBALANCE', label: `Unbalance siang ${tulis(a)}, malam ${tulis(b)}`, parah: terendah / BATAS.unbalance },
  ];
}

/** The measurements since the proposed work was last done. Older ones don't ask for it again. */
function sejakDikerjakan({ siang, malam }: SiangMalam, laporan: readonly Laporan[]): SiangMalam {
  const diajukan = laporan.filter(({ status }) => status !== 'DRAFT');
  const terakhir = diajukan.map(urutanKerja).sort().at(-1) ?? '';
  const baru = (ukur: Laporan | null) => (ukur && urutanKerja(ukur) > terakhir ? ukur : null);
  return { siang: baru(siang), malam: baru(malam) };
}

const prioritas = (parah: number) => (parah > 1.15 ? 'DARURAT' : parah > 1.05 ? 'TINGGI' : 'NORMAL');
const URUTAN = ['DARURAT', 'TINGGI', 'NORMAL'];

function buatUsulan(gardu: Gardu, terakhir: SiangMalam, modul: ModulWo) {
  const pengukuran = dibaca(terakhir, gardu);
  const ukur = [pengukuran.siang, pengukuran.malam].filter((satu) => satu !== null);
  const pemicu = modul === 'penyeimbangan_gardu' ? pemicuTimpang(pengukuran) : pemicuBeban(ukur);
  if (pemicu.length === 0) return null;
  const paket = ukur.map(({ idLaporan }) => idLaporan).join('+');
  const { id, kodeGardu, ulp, ulpKey, subUlp, penyulang, alamat, kapasitas } = gardu;
  return {
    kunci: `${modul}:${id}:${paket}`,
    modul,
    prioritas: prioritas(Math.max(...pemicu.map(({ parah }) => parah))),
    gardu: { id, kodeGardu, ulp, ulpKey, subUlp, penyulang, alamat, kapasitas },
    pemicu: pemicu.map(({ kode, label }) => ({ kode, label })),
    keterangan: ukur.length < 2 ? ['Baru diukur di satu waktu'] : [],
    catatan: [
      'Usulan dari pengukuran gardu:',
      ...pemicu.map(({ label }) => `- ${label}`),
      modul === 'penyeimbangan_gardu' ? 'Ukur sebelum dan sesudah dipindah.' : 'Periksa trafo dan sambungan PHB-TR.',
    ].join('\n'),
    pengukuran,
    paket,
  };
}

const KAPAN_SAJA = '9999';
const acuanQuery = v.object({ sebelum: v.optional(v.pipe(v.string(), v.isoDate())) });
const abaikanSchema = v.strictObject({
  asetGarduId: v.string(),
  modul: v.picklist(['penyeimbangan_gardu', 'pemeliharaan_gardu']),
  idLaporan: v.string(),
  alasan: v.nullable(v.pipe(v.string(), v.maxLength(500))),
});

export const usulanWo: Feature = [
  records('usulanDiabaikan', () => new Set()),

  route('GET /api/work-order/usulan', { roles: PENUGAS }, ({ state, user, now }) => {
    const sejak = tanggalWita(now() - JENDELA_HARI * HARI);
    const laporan = pencariLaporan(state);
    const pesanan = bagiPer([...state.workOrder.values()], ({ modul, asetGarduId }) => `${modul}:${asetGarduId}`);
    const rows = [...terakhirPerGardu(state, [sejak, KAPAN_SAJA])].flatMap(([id, terakhir]) => {
      const gardu = state.gardu.get(id as string);
      if (!gardu || !dalamLingkup(user, gardu)) return [];
      return (['penyeimbangan_gardu', 'pemeliharaan_gardu'] as const)
        .flatMap((modul) => {
          const wo = pesanan.get(`${modul}:${gardu.id}`) ?? [];
          if (wo.some(masihBerjalan)) return [];
          // Work that was ordered for another reason may have left the load as it was.
          const dikerjakan = wo.filter(({ alasan }) => alasan === 'BEBAN').flatMap(laporan);
          return buatUsulan(gardu, sejakDikerjakan(terakhir, dikerjakan), modul) ?? [];
        })
        .filter(({ kunci }) => !state.usulanDiabaikan.has(kunci));
    });
    return { sejak, rows: rows.sort((a, b) => URUTAN.indexOf(a.prioritas) - URUTAN.indexOf(b.prioritas)) };
  }),

  // A newer measurement makes another key, and the proposal is back.
  route('POST /api/work-order/usulan/abaikan', { roles: PENUGAS, body: abaikanSchema }, ({ body, state, user }) => {
    periksaLingkup(user, found(state.gardu.get(body.asetGarduId), 'Gardu'));
    state.usulanDiabaikan.add(`${body.modul}:${body.asetGarduId}:${body.idLaporan}`);
  }),

  route('GET /api/aset-gardu/:id/ukur-acuan', { query: acuanQuery }, ({ params, query, state }) => {
    const gardu = found(state.gardu.get(params.id), 'Gardu');
    const pada = (sebelum = KAPAN_SAJA) =>
      dibaca(terakhirPerGardu(state, ['', sebelum]).get(gardu.id) ?? { siang: null, malam: null }, gardu);
    return { acuan: pada(query.sebelum), terbaru: pada(), kapasitas: gardu.kapasitas };
  }),
];
