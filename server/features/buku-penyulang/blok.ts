import { dalamLingkup } from '../../accounts/lingkup';
import { hitungPer } from '../../core/kelompok';
import { dalamPeriode, type Periode } from '../../core/periode';
import { HARI, tanggalWita } from '../../demo/waktu';
import { type Gangguan, KATEGORI, PEMBACA as PEMBACA_GANGGUAN, tanpaFoto } from '../gangguan/gangguan';
import { unbalance } from '../gardu/health-index';
import { kunciSegmen, terlihat as inspeksiTerlihat } from '../inspeksi-rutin/baca';
import { PEMBUAT as PEMBACA_INSPEKSI } from '../inspeksi-rutin/sesi';
import { jumlahTiang, topologi } from '../jaringan/topologi';
import { laporanTerlihat, terbaruDulu } from '../laporan/baca';
import { type Pemanggil } from '../laporan/hak';
import { KELUARGA_LAPORAN, type NamaKeluarga } from '../laporan/keluarga';
import { type Laporan } from '../laporan/laporan';
import { temuanTerlihat } from '../temuan/feature';
import { adalahTerbuka, type Temuan } from '../temuan/temuan';
import { masihBerjalan, terlambat } from '../work-order/work-order';
import { type Cakupan, dalamCakupan } from './cakupan';

/** How many rows a book lists of each kind. */
const TERATAS = 10;

interface Bahan {
  call: Pemanggil;
  cakupan: Cakupan;
  periode: Periode;
}

const terbanyak = <Baris extends { n: number }>(baris: readonly Baris[]) => [...baris].sort((a, b) => b.n - a.n);
const jumlahkan = <Baris>(rows: readonly Baris[], nilai: (row: Baris) => unknown) =>
  rows.reduce((jumlah, row) => jumlah + (Number(nilai(row)) || 0), 0);

const hariGangguan = ({ waktuKejadian }: Gangguan) => tanggalWita(Date.parse(waktuKejadian));
const menitPadam = ({ waktuKejadian, waktuNyala }: Gangguan) =>
  waktuNyala ? Math.round((Date.parse(waktuNyala) - Date.parse(waktuKejadian)) / 60_000) : 0;

/** The outages of a period that count. Null for a role that doesn't see any. */
export function gangguanMilik({ state, user }: Pemanggil, periode: Periode): Gangguan[] | null {
  if (!PEMBACA_GANGGUAN.includes(user.role)) return null;
  return [...state.gangguan.values()].filter(
    (satu) => satu.status === 'AKTIF' && dalamLingkup(user, satu) && dalamPeriode(hariGangguan(satu), periode),
  );
}

export function blokGangguan(semua: readonly Gangguan[]) {
  const per = (kunci: (satu: Gangguan) => string) => [...hitungPer(semua, kunci)];
  const kategori = ({ kategoriId }: Gangguan) => KATEGORI.find(({ id }) => id === kategoriId)!.nama;
  const denganNyala = semua.filter(({ waktuNyala }) => waktuNyala);
  const indikasi = semua.flatMap((satu) => satu.indikasi);
  return {
    total: semua.length,
    totalMenit: jumlahkan(semua, menitPadam),
    denganNyala: denganNyala.length,
    menungguEviden: semua.filter(tanpaFoto).length,
    tanpaIndikasi: semua.filter((satu) => satu.indikasi.length === 0).length,
    perKategori: terbanyak(per(kategori).map(([nama, n]) => ({ nama, n }))),
    perZona: terbanyak(
      per(({ zona }) => zona ?? '').map(([zona, n]) => ({
        zona,
        n,
        menit: jumlahkan(
          semua.filter((satu) => (satu.zona ?? '') === zona),
          menitPadam,
        ),
      })),
    ),
    perIndikasi: terbanyak([...hitungPer(indikasi, (label) => label)].map(([label, n]) => ({ label, n }))),
    perCuaca: terbanyak(per(({ cuaca }) => cuaca ?? '').map(([label, n]) => ({ label: label || null, n }))),
    terbaru: [...semua]
      .sort((a, b) => terbaruDulu(a.waktuKejadian, b.waktuKejadian))
      .slice(0, TERATAS)
      .map((satu) => ({
        id: satu.id,
        kategoriNama: kategori(satu),
        segmen: satu.segmen,
        zona: satu.zona,
        waktuKejadian: satu.waktuKejadian,
        waktuNyala: satu.waktuNyala,
        rincianSebab: satu.rincianSebab,
        indikasi: satu.indikasi,
        jumlahFoto: satu.fotoEvidenUrls.length + satu.fotoTindakLanjutUrls.length,
      })),
  };
}

export function blokTemuan({ call, cakupan, periode }: Bahan) {
  const semua = temuanTerlihat(call).filter(dalamCakupan(cakupan));
  const terbuka = semua.filter(adalahTerbuka).sort((a, b) => terbaruDulu(b.tanggalTemuan, a.tanggalTemuan));
  const hariIni = tanggalWita(call.now());
  const diGardu = ({ objek }: Temuan) => objek === 'GARDU';
  const vegetasi = terbuka.filter((satu) => !diGardu(satu) && satu.klasifikasi === 'VEGETASI').length;
  const gardu = terbuka.filter(diGardu).length;
  const perSegmen = hitungPer(terbuka, ({ segmen }) => (segmen as string | null) ?? '');
  const selesai = semua.filter(({ workflowHistory }) =>
    workflowHistory.some(({ to, at }) => to === 'CLOSED' && dalamPeriode(tanggalWita(Date.parse(at)), periode)),
  );
  return {
    terbuka: terbuka.length,
    vegetasi,
    nonVegetasi: terbuka.length - vegetasi - gardu,
    gardu,
    dicatatPeriode: semua.filter(({ tanggalTemuan }) => dalamPeriode(tanggalTemuan, periode)).length,
    selesaiPeriode: selesai.filter(({ status }) => status === 'CLOSED').length,
    jumlahSegmenBertemuan: perSegmen.size,
    perSegmen: terbanyak([...perSegmen].map(([segmen, n]) => ({ segmen: segmen || null, n }))).slice(0, TERATAS),
    tertua: terbuka.slice(0, TERATAS).map((satu) => ({
      id: satu.id,
      idLaporan: satu.idLaporan,
      status: satu.status,
      segmen: satu.segmen,
      item: satu.items[0]?.kategori ?? null,
      jumlahItem: satu.items.length,
      umurHari: (Date.parse(hariIni) - Date.parse(satu.tanggalTemuan)) / HARI,
      tanggal: satu.tanggalTemuan,
    })),
    titik: terbuka.flatMap(({ id, latitude, longitude, klasifikasi, objek, idLaporan, status }) =>
      typeof latitude === 'number' && typeof longitude === 'number'
        ? [{ id, lat: latitude, lng: longitude, klasifikasi, objek, idLaporan, status }]
        : [],
    ),
  };
}

export function blokWorkOrder({ call: { state, user, now }, cakupan }: Bahan) {
  const berjalan = [...state.workOrder.values()]
    .filter((wo) => dalamLingkup(user, wo) && masihBerjalan(wo) && dalamCakupan(cakupan)(wo))
    .sort((a, b) => terbaruDulu(a.createdAt, b.createdAt));
  return {
    berjalan: berjalan.length,
    terlambat: berjalan.filter((wo) => terlambat(wo, now())).length,
    terbaru: berjalan.slice(0, TERATAS).map(({ id, kode, modul, kodeGardu, segmen, status, tenggat }) => {
      return { id, kode, modul, kodeGardu, segmen, status, tenggat };
    }),
  };
}

/** The reports of a family that were handed in. Null for a role that doesn't open them. */
export function laporanMilik({ call, cakupan, periode }: Bahan, keluarga: NamaKeluarga): Laporan[] | null {
  if (!KELUARGA_LAPORAN[keluarga].pembaca.includes(call.user.role)) return null;
  const milik = dalamCakupan(cakupan);
  return laporanTerlihat(call, keluarga).filter(
    (satu) => satu.status !== 'DRAFT' && dalamPeriode(satu.tanggal, periode) && milik(satu),
  );
}

const pohon = (rows: readonly Laporan[]) => jumlahkan(rows, ({ jumlah }) => jumlah);

export const blokP0 = (rows: readonly Laporan[]) => ({
  laporan: rows.length,
  pohon: pohon(rows),
  ditolak: rows.filter(({ status }) => status === 'REJECT').length,
  menunggu: rows.filter(({ status }) => status === 'PENDING' || status === 'REVISION').length,
});

export function blokRow(rows: readonly Laporan[]) {
  const [pangkas, tebang] = ['PANGKAS', 'TEBANG'].map((cara) => rows.filter(({ eksekusi }) => eksekusi === cara));
  const perZona = hitungPer(rows, ({ zona }) => (zona as string | null) ?? '');
  return {
    ...blokP0(rows),
    laporanPangkas: pangkas!.length,
    laporanTebang: tebang!.length,
    pohonPangkas: pohon(pangkas!),
    pohonTebang: pohon(tebang!),
    perZona: [...perZona]
      .map(([zona, laporan]) => ({ zona, laporan, pohon: pohon(rows.filter((satu) => (satu.zona ?? '') === zona)) }))
      .sort((a, b) => b.laporan - a.laporan),
  };
}

export const blokKms = (rows: readonly Laporan[]) => ({
  realisasiKms: jumlahkan(rows, ({ realisasiKms }) => realisasiKms),
  rencanaKms: jumlahkan(rows, ({ rencanaKms }) => rencanaKms),
  laporan: rows.length,
});

function kategoriBeban(persen: number) {
  if (persen > 100) return 'super';
  if (persen >= 80) return 'over';
  return persen >= 30 ? 'normal' : 'under';
}

export function blokGardu({ call, cakupan }: Bahan) {
  const { state, user } = call;
  const milik = [...state.gardu.values()].filter((satu) => dalamLingkup(user, satu) && dalamCakupan(cakupan)(satu));
  const ukuran = new Map<unknown, Laporan>();
  // The newest come first, and the newest of each substation counts.
  for (const satu of laporanTerlihat(call, 'pengukuran-gardu')) {
    const dihitung = satu.status !== 'DRAFT' && satu.status !== 'REJECT' && satu.kvaTotal;
    if (dihitung && !ukuran.has(satu.kodeGardu)) ukuran.set(satu.kodeGardu, satu);
  }
  const persen = (nilai: number) => (Number.isFinite(nilai) ? Math.round(nilai * 10) / 10 : null);
  const titik = milik.map(({ id, kodeGardu, latitude, longitude, kapasitas, fasa }) => {
    const laporan = ukuran.get(kodeGardu);
    const pctLoad = laporan && kapasitas ? persen((Number(laporan.kvaTotal) / kapasitas) * 100) : null;
    const pctUnbalance = laporan && fasa === 3 ? persen(unbalance(laporan)) : null;
    const kategori = pctLoad === null ? null : kategoriBeban(pctLoad);
    return { id, lat: latitude, lng: longitude, kodeGardu, kapasitas, fasa, pctLoad, kategori, pctUnbalance };
  });
  const terukur = milik.filter(({ kodeGardu }) => ukuran.has(kodeGardu));
  const perBeban = hitungPer(titik, ({ kategori }) => kategori ?? '');
  const [superOverload, over, normal, under] = ['super', 'over', 'normal', 'under'].map((k) => perBeban.get(k) ?? 0);
  return {
    total: milik.length,
    terukur: terukur.length,
    kapasitasKva: jumlahkan(milik, ({ kapasitas }) => kapasitas),
    kurangDariTigaFasa: milik.filter(({ fasa }) => (fasa ?? 0) < 3).length,
    tidakSeimbang: titik.filter(({ pctUnbalance }) => (pctUnbalance ?? 0) > 20).length,
    unbalanceDihitung: titik.filter(({ pctUnbalance }) => pctUnbalance !== null).length,
    tanpaKapasitas: terukur.filter(({ kapasitas }) => !kapasitas).length,
    beban: { super: superOverload, over, normal, under },
    titik: titik.filter(({ lat }) => lat !== null),
  };
}

/** The points that patrols have checked on the feeder, in the period and ever. */
export function titikInspeksi({ call, cakupan, periode }: Bahan) {
  if (!PEMBACA_INSPEKSI.includes(call.user.role)) return null;
  const milik = dalamCakupan(cakupan);
  const semua = inspeksiTerlihat(call)
    .filter(({ status }) => status !== 'DIBATALKAN')
    .flatMap((sesi) => sesi.hasil.map((hasil) => ({ sesi, hasil })))
    .filter(({ sesi, hasil }) => milik({ ...hasil, up3: sesi.up3 }))
    .sort((a, b) => terbaruDulu(a.sesi.tanggalInspeksi, b.sesi.tanggalInspeksi));
  return { semua, periodeIni: semua.filter(({ sesi }) => dalamPeriode(sesi.tanggalInspeksi, periode)) };
}
type TitikInspeksi = NonNullable<ReturnType<typeof titikInspeksi>>;

export function blokInspeksi({ semua: [terakhir], periodeIni }: TitikInspeksi) {
  return {
    sesi: new Set(periodeIni.map(({ sesi }) => sesi)).size,
    segmenDikunjungi: new Set(periodeIni.map(({ hasil }) => kunciSegmen(hasil))).size,
    hasilTemuan: periodeIni.filter(({ hasil }) => hasil.kondisi === 'TEMUAN').length,
    terakhir: terakhir ? { segmen: terakhir.hasil.segmen, tanggal: terakhir.sesi.tanggalInspeksi } : null,
  };
}

export function blokJaringan({ call: { state }, cakupan }: Bahan) {
  const milik = dalamCakupan(cakupan);
  const ruas = [...topologi(state.jaringan).ruas.values()].filter(({ saluran }) => milik(saluran));
  const lines = ruas.map((satu) => {
    const { id, coords, panjangMeter } = satu;
    const { jenisJalur, statusOperasi, zona, segmen } = satu.saluran;
    return { id, coords, jenisJalur, statusOperasi, zona, segmen, panjangMeter, jumlahTiang: jumlahTiang(satu) };
  });
  return {
    segmenMaster: cakupan.segmen.length,
    segmenTerpetakan: lines.length,
    panjangMeter: jumlahkan(lines, ({ panjangMeter }) => panjangMeter),
    jumlahTiang: jumlahkan(lines, (line) => line.jumlahTiang),
    lines,
  };
}
