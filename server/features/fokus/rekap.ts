import { type Account } from '../../accounts/accounts';
import { kunciUnit } from '../../accounts/lingkup';
import { tanggalWita } from '../../demo/waktu';
import { daftarFoto } from '../foto/alamat';
import { type InspeksiGardu } from '../inspeksi-gardu/inspeksi';
import { type SesiRutin, statusKini } from '../inspeksi-rutin/sesi';
import { terbaruDulu } from '../laporan/baca';
import { type Pemanggil } from '../laporan/hak';
import { KELUARGA_LAPORAN, NAMA_KELUARGA, type NamaKeluarga } from '../laporan/keluarga';
import { type BarisLaporan, type Laporan } from '../laporan/laporan';
import { type Temuan } from '../temuan/temuan';

const GRUP_FOTO = ['collage', 'sesudah', 'sebelum', 'kondisi'];

const fotoUtama = (rekaman: BarisLaporan & { updatedAt: string }) => {
  const grup = GRUP_FOTO.find((satu) => daftarFoto(rekaman, satu).length > 0);
  return grup ? { grup, diperbarui: rekaman.updatedAt } : null;
};

/** What all records of the recap have, whatever their kind calls it. */
const inti = (rekaman: Pick<Laporan, 'id' | 'status' | 'createdAt' | 'createdBy'> | SesiRutin | Temuan) => {
  const { penyulang = null, zona = null, segmen = null, latitude = null, longitude = null } = rekaman as BarisLaporan;
  const { kodeGardu = null, asetGarduId = null, createdByName = null } = rekaman as BarisLaporan;
  return {
    id: rekaman.id,
    status: rekaman.status,
    createdAt: rekaman.createdAt,
    penyulang,
    zona,
    segmen,
    kodeGardu,
    asetGarduId,
    latitude,
    longitude,
    createdBy: rekaman.createdBy,
    createdByName,
    foto: null,
  };
};

const dariLaporan = (modul: NamaKeluarga, laporan: Laporan) => ({
  ...inti(laporan),
  modul,
  label: KELUARGA_LAPORAN[modul].label,
  tanggal: laporan.tanggal,
  waktu: laporan.waktu,
  jenisPohon: laporan.jenisPohon,
  jumlah: laporan.jumlah ?? laporan.jumlahPohon,
  eksekusi: laporan.eksekusi,
  foto: fotoUtama(laporan),
});

const dariTemuan = (temuan: Temuan) => ({
  ...inti(temuan),
  modul: 'temuan',
  label: temuan.objek === 'GARDU' ? 'Temuan Gardu' : 'Temuan',
  tanggal: temuan.tanggalTemuan,
  foto: fotoUtama(temuan),
});

function dariSesi(sesi: SesiRutin, saat: number) {
  const terakhir = sesi.hasil.at(-1);
  return {
    ...inti(sesi),
    modul: 'inspeksi-rutin',
    label: `Patroli Tier ${sesi.tier}`,
    tanggal: sesi.tanggalInspeksi,
    status: statusKini(sesi, saat),
    penyulang: sesi.penyulangTujuan ?? terakhir?.penyulang ?? null,
    zona: sesi.zonaTujuan,
    segmen: sesi.segmenTujuan,
    latitude: terakhir?.latitude ?? null,
    longitude: terakhir?.longitude ?? null,
  };
}

const dariInspeksiGardu = (inspeksi: InspeksiGardu) => ({
  ...inti(inspeksi as unknown as Laporan),
  modul: 'inspeksi-gardu-laporan',
  label: 'Inspeksi Gardu',
  tanggal: inspeksi.tanggalInspeksi,
});

/** The accounts whose work the caller sees: the crew of a sub-ULP together, everybody else alone. */
function regu({ state, user }: Pemanggil): Account[] | null {
  if (user.role !== 'YANTEK' || !user.subUlp) return null;
  const kunci = kunciUnit(user.subUlp);
  return [...state.accounts.values()].filter(
    ({ role, subUlp, isActive }) => role === 'YANTEK' && isActive && kunciUnit(subUlp ?? '') === kunci,
  );
}

/** What the caller, or the caller's crew, has handed in since midnight in WITA. The newest comes first. */
export function rekapHariIni(call: Pemanggil, sertakan: readonly string[]) {
  const { state, user, now } = call;
  const tim = regu(call);
  const petugas = new Set((tim ?? [user]).map(({ id }) => id));
  const hariIni = tanggalWita(now());
  const masuk = ({ createdBy, createdAt }: { createdBy?: unknown; createdAt: string }) =>
    petugas.has(createdBy as string) && tanggalWita(Date.parse(createdAt)) === hariIni;
  const sah = ({ status }: { status: string }) => status !== 'DIBATALKAN';
  const gardu = sertakan.includes('inspeksi-gardu-laporan') ? [...state.inspeksiGardu.values()] : [];

  const items = [
    ...NAMA_KELUARGA.flatMap((nama) =>
      [...state.laporan[nama].values()].filter(masuk).map((satu) => dariLaporan(nama, satu)),
    ),
    ...[...state.temuan.values()].filter(masuk).map(dariTemuan),
    ...[...state.inspeksiRutin.values()]
      .filter((sesi) => masuk(sesi) && sah(sesi))
      .map((sesi) => dariSesi(sesi, now())),
    ...gardu.filter((inspeksi) => masuk(inspeksi) && sah(inspeksi)).map(dariInspeksiGardu),
  ];
  return {
    tim: tim && { label: `Yantek ${user.subUlp}`, anggota: tim.length },
    items: items.sort((a, b) => terbaruDulu(a.createdAt, b.createdAt)),
  };
}
