import { dalamLingkup } from '../../accounts/lingkup';
import { tanggalWita } from '../../demo/waktu';
import { type Gardu } from '../gardu/gardu';
import { type Pemanggil } from '../laporan/hak';
import { type Laporan } from '../laporan/laporan';

const AMBANG_INSPEKSI_BULAN = 3;
const AMBANG_UKUR_BULAN = 6;

function sekianBulanLalu(saat: number, bulan: number): string {
  const tanggal = new Date(tanggalWita(saat));
  const hari = tanggal.getUTCDate();
  tanggal.setUTCMonth(tanggal.getUTCMonth() - bulan);
  // A day that the month lacks has run over into the next one.
  if (tanggal.getUTCDate() !== hari) tanggal.setUTCDate(0);
  return tanggal.toISOString().slice(0, 10);
}

const garduTerlihat = ({ state, user }: Pemanggil) =>
  [...state.gardu.values()].filter((gardu) => dalamLingkup(user, gardu));

const tempat = ({ id, kodeGardu, latitude, longitude }: Gardu) => ({ id, kodeGardu, nama: null, latitude, longitude });

/** The substations of the caller's units that nobody has inspected for some months, or ever. */
export function garduJatuhTempo(call: Pemanggil) {
  const terakhir = new Map<string, string>();
  for (const { asetGarduId, tanggalInspeksi, status } of call.state.inspeksiGardu.values()) {
    if (status === 'AKTIF' && tanggalInspeksi > (terakhir.get(asetGarduId) ?? '')) {
      terakhir.set(asetGarduId, tanggalInspeksi);
    }
  }
  const batas = sekianBulanLalu(call.now(), AMBANG_INSPEKSI_BULAN);
  const gardu = garduTerlihat(call)
    .map((satu) => ({ ...tempat(satu), ulp: satu.ulp, inspeksiTerakhir: terakhir.get(satu.id) ?? null }))
    .filter(({ inspeksiTerakhir }) => (inspeksiTerakhir ?? '') < batas);
  return { ambangBulan: AMBANG_INSPEKSI_BULAN, gardu };
}

interface UkurTerakhir {
  siang: string | null;
  malam: string | null;
  laporan: Laporan;
}

/** A measurement counts from when it was handed in, unless it was refused. */
function ukurTerakhir({ state }: Pemanggil): ReadonlyMap<string, UkurTerakhir> {
  const per = new Map<string, UkurTerakhir>();
  for (const laporan of state.laporan['pengukuran-gardu'].values()) {
    if (laporan.status === 'DRAFT' || laporan.status === 'REJECT') continue;
    const id = laporan.asetGarduId as string;
    const ada = per.get(id) ?? { siang: null, malam: null, laporan };
    const waktu = laporan.waktu === 'Malam' ? 'malam' : 'siang';
    if (laporan.tanggal > (ada[waktu] ?? '')) ada[waktu] = laporan.tanggal;
    if (laporan.tanggal > ada.laporan.tanggal) ada.laporan = laporan;
    per.set(id, ada);
  }
  return per;
}

/** The substations of the caller's units whose load wasn't measured by day and by night for some months. */
export function garduPerluUkur(call: Pemanggil) {
  const terakhir = ukurTerakhir(call);
  const batas = sekianBulanLalu(call.now(), AMBANG_UKUR_BULAN);
  const gardu = garduTerlihat(call).flatMap((satu) => {
    const { siang = null, malam = null, laporan } = terakhir.get(satu.id) ?? {};
    if ((siang ?? '') >= batas && (malam ?? '') >= batas) return [];
    const kva = laporan?.kvaTotal as number | null | undefined;
    const bebanPersen = kva && satu.kapasitas ? (kva / satu.kapasitas) * 100 : null;
    return [{ ...tempat(satu), siangTerakhir: siang, malamTerakhir: malam, bebanPersen }];
  });
  return { ambangBulan: AMBANG_UKUR_BULAN, gardu };
}
