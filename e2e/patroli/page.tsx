import { v7 as uuidv7 } from 'uuid';

import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { tiangCache } from '@/features/inspeksi-rutin/data/tiang';
import { hapusHasil, tambahHasil } from '@/features/inspeksi-rutin/kirim/hasil';
import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { getDb, initDatabase } from '@/shared/db/sqlite';

const TANPA_TUJUAN = { penyulangTujuan: null, zonaTujuan: null, segmenTujuan: null };
const { getState } = useSesiInspeksi;

/** As large as a stamped photo from the camera. */
async function buatFoto(nama: string): Promise<string> {
  const derau = new ImageData(300, 400);
  derau.data.forEach((_, at) => (derau.data[at] = at % 4 === 3 ? 255 : Math.random() * 255));
  const kanvas = new OffscreenCanvas(1200, 1600);
  kanvas.getContext('2d')!.drawImage(await createImageBitmap(derau), 0, 0, 1200, 1600);
  const jpeg = await kanvas.convertToBlob({ type: 'image/jpeg', quality: 0.6 });
  const uri = `${files.cache}${nama}.jpg`;
  await files.writeBytes(uri, new Uint8Array(await jpeg.arrayBuffer()));
  return uri;
}

/** What the result form does when the officer saves a point. */
async function catat(sesiId: string, [fotoUri, ...evidenUris]: readonly string[]): Promise<string> {
  const tempat = { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka', segmenTerdaftar: true };
  const tiang = { tiangId: null, kodeTiang: null, jarakTiangM: null, latitude: -0.975, longitude: 122.75 };
  const temuan = { masterTemuanId: null, kategori: 'Tiang', jenis: null, prioritas: null, jumlah: 1 };
  const hasil = await tambahHasil({
    id: uuidv7(),
    sesiId,
    ...tempat,
    ...tiang,
    catatan: null,
    diambilAt: new Date().toISOString(),
    gardu: null,
    kondisi: evidenUris.length > 0 ? 'TEMUAN' : 'BAIK',
    items: evidenUris.length > 0 ? [temuan] : [],
    fotoUri: fotoUri!,
    evidenUris,
  });
  return hasil.id;
}

async function mulai(): Promise<string> {
  const { id: userId, up3, ulp } = useAuth.getState().user!;
  return (await mulaiSesi({ ...TANPA_TUJUAN, userId, up3: up3 ?? '', ulp: ulp ?? '', tier: 1, alat: [] })).id;
}

async function waktu(kerja: () => Promise<unknown>): Promise<number> {
  const awal = performance.now();
  await kerja();
  return performance.now() - awal;
}

/** Starts the app's memory of sessions anew, as after a restart. */
async function muatUlang(): Promise<void> {
  const { user } = useAuth.getState();
  useAuth.setState({ user: null });
  useAuth.setState({ user });
  await getState().muat(user!.id);
}

const uji = {
  mulai,
  /** Records a point with one photo. */
  async catatTitik(sesiId: string) {
    return catat(sesiId, [await buatFoto(`titik${Math.random()}`)]);
  },
  hapus: hapusHasil,
  async selesaiYangBerjalan(): Promise<void> {
    await selesaiSesi(getState().aktifTier[1]!.id);
  },
  /** The running session's results that have their photo, after the app began anew. */
  async hasilBerfoto(): Promise<number> {
    await getState().muat(useAuth.getState().user!.id);
    const hasil = getState().aktifTier[1]?.hasil ?? [];
    const foto = await Promise.all(hasil.map(({ fotoUri }) => files.info(fotoUri ?? '').catch(() => null)));
    return foto.filter(Boolean).length;
  },

  /** Signs somebody in who never sends anything. */
  async siapkanUkuran(): Promise<void> {
    const user = { id: 'u1', email: 'a@b.c', name: 'A', role: 'INSPEKSI', up3: 'Lawaro', ulp: 'Lawaro Kota' };
    useAuth.setState({ user: { ...user, subUlp: null, unitId: null, isActive: true } as never });
    await initDatabase();
  },
  /** Milliseconds for each of so many results with three photos. */
  async waktuHasil(banyak: number): Promise<number[]> {
    const sesiId = await mulai();
    const foto = [await buatFoto('a'), await buatFoto('b'), await buatFoto('c')];
    const lama: number[] = [];
    for (let ke = 0; ke < banyak; ke++) lama.push(await waktu(() => catat(sesiId, foto)));
    return lama;
  },
  /** Milliseconds until so many sessions are loaded, each with the results of the running one. */
  async waktuMuat(sesi: number, hasil: number): Promise<number> {
    const contoh = getState().aktifTier[1]!;
    const riwayat = Array.from({ length: sesi - 1 }, (_, ke) => ({
      ...contoh,
      id: `s${ke}`,
      status: 'SELESAI',
      selesaiAt: new Date().toISOString(),
      hasil: contoh.hasil.slice(0, hasil),
    }));
    const aktif = { ...contoh, hasil: contoh.hasil.slice(0, hasil) };
    const tulis = (kunci: string, isi: unknown) =>
      getDb().run('INSERT OR REPLACE INTO simpanan_teks (kunci, isi) VALUES (?, ?)', [kunci, JSON.stringify(isi)]);
    await tulis('dorirur.inspeksi-rutin.u1', { v: 1, aktif, aktifTier2: null, riwayat: [] });
    await tulis('dorirur.inspeksi-rutin.riwayat.u1', riwayat);
    const lama = await waktu(muatUlang);
    if (getState().riwayat.length !== sesi - 1) throw new Error('Not all sessions were loaded.');
    return lama;
  },
  waktuTiang(segmen: number, banyak: number): Promise<number> {
    const tiang = Array.from({ length: banyak }, (_, ke) => {
      const nomor = String(1000 + ke);
      return {
        tiangId: uuidv7(),
        kodeTiang: `LWK-${nomor}`,
        nomorTiang: nomor,
        latitude: -0.975123,
        longitude: 122.751234,
      };
    });
    const semua = new Map(Array.from({ length: segmen }, (_, ke) => [`ANGGREK|Zona 1|Segmen ${ke}`, tiang]));
    return waktu(() => tiangCache.simpanSemua('u1', 'LAWARO KOTA', semua));
  },
};

declare global {
  /** The acts of a patrol without their screens. */
  var ujiPatroli: typeof uji;
}

void Promise.all([initDatabase(), useAuth.getState().bootstrap()]).then(() => {
  globalThis.ujiPatroli = uji;
});
